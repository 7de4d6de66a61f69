/*
 * Checks how a prize's answer becomes candidate cells, winner cells and ranked rows. The table
 * test sends one made-up answer per case through both lists; the single tests cover voting on
 * products, the order of tied ranks and an answer that holds just one list.
 */
import { expect, test } from 'vitest'
import { tapOf } from '../awards/award_ceremon_prize_item'
import type { AwardPrizeDetail } from '../awards/records'
import { GetCeremonyVoteLimitnum } from '../awards/vote'
import { candidatesOf } from '../awards/prize'
import { rankedProducts } from './final_tables'
import { candidateCells, hasFinalTable, winnerCells } from './prize_lists'

/**
 * Puts the same single entry into every list it fills, so whichever one `chosen_type` selects has
 * a first entry to judge by. `show_chosen` is 1, since `candidateCells` gives nothing without it.
 */
function answer(step: number, chosen_type: number, show_detail = 0, icon = '/1.jpg'): AwardPrizeDetail {
  const list = [{ unique_key: 'u', product_key: 'p', icon, serial_number: 7 }]
  const lists = { company_list: list, race_list: list, house_list: list, auctioneer_list: list }
  return {
    info: { step },
    prize: { chosen_type, show_detail, show_chosen: 1 },
    manufacturer_list: [{ product_list: list }],
    ...lists,
  }
}

// Columns: chosen type, `show_detail`, picture, candidate cell, its type code, winner cell, final
// table. The first row shows that a missing picture matters for unit candidates, listed as
// `assoc`, but not for unit winners, listed as `company`.
test.each([
  [1, 1, '', 'assoc', undefined, 'company', true],
  [1, 1, '/1.jpg', 'company', 31, 'company', true],
  [1, 0, '/1.jpg', 'training', undefined, 'awardee', false],
  [5, 1, '', 'assocMatch', undefined, 'assocMatch', false],
  [5, 1, '/1.jpg', 'match', 28, 'match', true],
  [5, 0, '/1.jpg', 'loft', undefined, 'loft', false],
  [2, 0, '/1.jpg', 'house', undefined, 'house', true],
  [10, 1, '/1.jpg', 'auctioneer', 97, 'auctioneer', true],
])(
  'kind %i with show_detail %i and the picture "%s" lists %s',
  (kind, detail, icon, cell, code, winner, hasTable) => {
    // A vote limit of 0 must leave the cell without a ballot; the product test passes 4 and
    // expects one.
    const [candidate] = candidateCells(answer(2, kind, detail, icon), 'k', 0)
    expect([candidate!.kind, candidate!.type, candidate!.ballot]).toEqual([cell, code, undefined])
    const winnerKind = winnerCells(answer(3, kind, detail, icon))[0]!.kind
    expect([winnerKind, hasFinalTable(winnerKind)]).toEqual([winner, hasTable])
  },
)

test('a product is voted on as a candidate, and as a winner of 2018 opens nothing', () => {
  expect(candidateCells(answer(2, 3), 'k', 4)).toMatchObject([
    { unique_key: 'p', badge: '007', vote_number: 0, ballot: { prize_key: 'k' } },
  ])
  const [winner] = winnerCells(answer(3, 3))
  // The limit given to `candidateCells` must be in storage, and must outlast `winnerCells`, which
  // passes none.
  expect(GetCeremonyVoteLimitnum('goods')).toBe(4)
  expect([winner!.ballot, tapOf(winner!, 2018), tapOf(winner!, '2019')]).toEqual([
    undefined,
    undefined,
    expect.any(Function),
  ])
})

test('tied and unranked products all keep their rows', () => {
  // The tie is between the text `'2'` and the number 2. Sorting is stable, so `A2` stays ahead of
  // `B2`, and 10 follows 2 because ranks compare as numbers.
  const manufacturer_list = [
    { info: { title: 'A' }, product_list: [{}, { rank: 10 }, { rank: '2' }] },
    { info: { title: 'B' }, product_list: [{ rank: 2 }, { rank: 1 }] },
  ]
  const rows = rankedProducts({ manufacturer_list })
  expect(rows.map(({ company_name, rank = '' }) => `${company_name}${rank}`)).toEqual([
    'B1',
    'A2',
    'B2',
    'A10',
    'A',
  ])
})

test('a page of a ranking needs no more than the list of its kind', () => {
  // The chosen type is passed in, so the answer needs no `prize` to name it.
  expect(candidatesOf({ race_list: [{ title: '春棚' }] }, 5)).toEqual([{ title: '春棚' }])
})
