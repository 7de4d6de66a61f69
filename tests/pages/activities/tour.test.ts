/*
 * Lists the raffle, guessing, vote, sharing and lucky-draw pages for `tour`, with the account,
 * extras and taps that bring each to the state wanted. A tap is either a text or a function that
 * receives the phone, for steps that one text cannot express. Taps are given in order, so 去分享
 * depends on `win` having left its overlay open.
 */
import { fixNextPrizes } from '../../../sample/activities/raffles/draws'
import type { TestPhone } from '../phone'
import { tour } from '../tour'
import { fancier } from '../wallet/paying'
import { overlayOf, skipMotion } from './drawing'

const as = fancier.account

/**
 * The prize is fixed before the tap that draws, so the outcome does not depend on chance. Waiting
 * for the overlay at the end matters, as the next tap of that entry is made on the result.
 */
async function win(phone: TestPhone) {
  const page = phone.screen('raffle/raffle_draw_tiger')
  fixNextPrizes(phone.sample, '纪念足环')
  await page.getByText('开始抽奖').click()
  await skipMotion(page)
  await overlayOf(page).waitFor()
}

/**
 * Filling the field is followed by Enter, which submits the search. The function returns without
 * waiting for results.
 */
async function searchVotes(phone: TestPhone) {
  const field = phone.screen('vote_main_search').getByRole('searchbox')
  await field.fill('云')
  await field.press('Enter')
}

// The key in the extras differs by page: raffles and guesses take unique_key, vote_main_index
// takes voteId and the sharing pages take Key. A new entry has to use the one its page reads. Some
// pages occur more than once, told apart by a name, by the account or by the extras.
tour([
  { page: 'raffle/raffle_activity_detail', as, extras: { unique_key: 'wheel' } },
  { page: 'raffle/raffle_draw_turntable', as, extras: { unique_key: 'wheel' } },
  { page: 'raffle/raffle_draw_tiger', as, extras: { unique_key: 'tiger' } },
  {
    page: 'raffle/raffle_draw_tiger',
    name: 'won',
    as,
    extras: { unique_key: 'tiger' },
    taps: [win, '去分享'],
  },
  { page: 'raffle/raffle_result_main', as },
  { page: 'raffle/raffle_address_info', as, extras: { prize_key: 'old4', prizeName: '防溅饮水器' } },
  { page: 'raffle/raffle_result_prize_detail', as, extras: { prize_key: 'old1' } },
  { page: 'raffle/raffle_ticket_list_main', as },

  { page: 'guess_activity_list_main' },
  { page: 'guess_activity_my_main', as },
  { page: 'guess_activity_rule_main' },
  { page: 'guess_activity_detail_main', name: 'running', extras: { unique_key: 'final' } },
  { page: 'guess_activity_detail_main', name: 'coming', extras: { unique_key: 'next' } },
  { page: 'guess_activity_detail_main', name: 'over', as, extras: { unique_key: 'paid' } },
  { page: 'guess_submit_succeed' },
  { page: 'guess_submit_confirm', extras: { ConfirmTipText: '是否提交竞猜？' } },

  { page: 'tabbar_home_vote', as, extras: { unique_key: 'best' } },
  { page: 'vote_main_index', as, extras: { voteId: 'bird' } },
  { page: 'vote_main_search', as, extras: { unique_key: 'best' }, taps: [searchVotes] },
  { page: 'vote_detail', as, extras: { unique_key: 'bird3', styId: 1 } },

  { page: 'vexa_share_navbottom' },
  { page: 'vexa_share_navbottom', as, taps: ['我的分享'] },
  { page: 'vexa_sharing_activities_main', as, taps: ['总收益'] },
  { page: 'vexa_share_rule' },
  { page: 'vexa_share_button_main', as, extras: { Key: 'winter' } },
  { page: 'vexa_share_details_main', extras: { Key: 'stray' } },
  { page: 'vexa_share_rankinglist_main', as, extras: { Key: 'ring' } },

  { page: 'personal_integral_lucky_main' },
  { page: 'personal_integral_lucky_rule' },
  { page: 'personal_integral_lucky_record_main' },
  { page: 'personal_integral_lucky_edit_info' },
  { page: 'personal_integral_lucky_detail_info' },
])
