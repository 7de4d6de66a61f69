/*
 * Opens the pages of activities, votes, guessing games and raffles. Most need only a key or a
 * login and open at once. An activity's details and a raffle first ask the server, whose answer
 * decides which page is shown.
 */
import type { Figure } from '@/core/format'
import { GetFromData } from '@/core/from_data'
import type { EventName } from '@/runtime'
import { askServer, openPage } from './common'
import { checkLogin } from '@/core/authentication'

export function OpenActivityDetailView(unique_key: string) {
  const path = `activity-detail-${encodeURIComponent(unique_key)}.html`
  return askServer<{ type: Figure }>('GET', path, ({ type }) => {
    // The server may send the type as a number or as text, hence the conversion. Any type but 1
    // and 4 opens nothing.
    if (Number(type) === 1) openPage('activity_detail', { unique_key })
    if (Number(type) === 4) openPage('signup_activity/signup_pigeon_detail', { unique_key })
  })
}

export function OpenVoteActivity(unique_key: string) {
  if (checkLogin()) openPage('tabbar_home_vote', { unique_key })
}

export function onOpenVoteItems(unique_key: string) {
  // This page takes the key as voteId, not as unique_key like the other vote pages.
  if (checkLogin()) openPage('vote_main_index', { voteId: unique_key })
}

export function onOpenVoteObject(unique_key: string) {
  if (checkLogin()) openPage('vote_detail', { unique_key })
}

export function OpenGuessActivityDetailView(unique_key: string) {
  openPage('guess_activity_detail_main', { unique_key })
}

export function OpenMyGuessListView() {
  if (checkLogin()) openPage('guess_activity_my_main')
}

/** Opens the raffle's introduction if it has one, else its turntable or slot machine. */
export function OpenRaffleView(unique_key: string, strFrom?: string, refreshEvent?: EventName) {
  if (!checkLogin()) return
  // Made before the request, so that the return record describes the page as it was at the tap.
  const extras = { unique_key, FromData: GetFromData(strFrom, refreshEvent) }
  const path = `raffle-${encodeURIComponent(unique_key)}.html`
  return askServer<{ introduce?: Figure; mode: Figure }>('GET', path, ({ introduce, mode }) => {
    // The order matters: introduce 1 with mode 3 opens the introduction, not the slot machine. An
    // answer that fits no branch leaves the user where he is.
    if (Number(introduce) === 1) openPage('raffle/raffle_activity_detail', extras)
    else if (Number(mode) === 1) openPage('raffle/raffle_draw_turntable', extras)
    else if (Number(mode) === 3) openPage('raffle/raffle_draw_tiger', extras)
  })
}

export function OpenMyRaffleResult() {
  if (checkLogin()) openPage('raffle/raffle_result_main')
}

export function OpenMyRaffleTicket() {
  if (checkLogin()) openPage('raffle/raffle_ticket_list_main')
}
