/*
 * Checks how an order's rows, coins and balance become what the channel sheet shows, what it
 * chooses first and what is sent to pay. The tests vary one base order, and call the functions in
 * the order that the sheet's data takes: rows, choice, selection. One test replaces
 * `runtime.payment`, which is restored after it so that the others keep the payment apps.
 */
import { runtime } from '@/runtime'
import { afterEach, expect, test, vi } from 'vitest'
import {
  deductionsOf,
  firstChoice,
  firstRows,
  hasMoreRows,
  isUseDcoin,
  payableHere,
  selectionOf,
} from './channel_choice'
import type { OrderChannelInfo } from './payment_records'

afterEach(() => void vi.restoreAllMocks())

const wechat = { type: 4, channel: 3 }
const alipay = { type: 5, channel: 4 }
const account = { type: 3, channel: 2 }
/**
 * It has no channel, so firstChoice passes over it.
 */
const newCard = { type: 8 }
const bankApp = { type: 9, channel: 14 }
const order = (info: OrderChannelInfo = {}): OrderChannelInfo => ({
  pay_amount: 80,
  left_amount: 50,
  dcoin_amount: 800,
  dcoin_can_discount: 3.5,
  list: [{ type: 1 }, { type: 2 }, newCard, wechat, account],
  ...info,
})

test.each([
  [{}, { coins: false, balance: true }, [0, 50, 30]],
  [{ left_amount: '100.00' }, { coins: true, balance: true }, [3.5, 76.5, 0]],
  [{ pay_amount: 0.3, dcoin_can_discount: 0.1 }, { coins: true, balance: false }, [0.1, 0, 0.2]],
  [{ surplus_amount: 75, left_amount: 20 }, { coins: false, balance: true }, [0, 20, 55]],
])('coins, then the balance, come off what is still due: %j', (info, choice, expected) => {
  const { coins, balance, rest } = deductionsOf(order(info), choice)
  expect([coins, balance, rest]).toEqual(expected)
})

test('the first row with a channel is chosen, a bank app only without other rows', () => {
  expect(firstChoice(order())).toEqual({ coins: false, balance: true, row: wechat })
  expect(firstChoice({ list: [bankApp] })).toEqual({ coins: false, balance: false, row: bankApp })
  // A bank app is no fallback when other rows exist but none has a channel: the user has to
  // choose.
  expect(firstChoice({ list: [newCard, bankApp] }).row).toBeUndefined()
})

test('a way to pay that this version does not know is neither shown nor chosen, and nothing is taken', () => {
  // Three types with one unknown channel, so that both the lookup in bankApps and the one in
  // PaymentChannelId are put to use.
  const unknown = [
    { type: 11, channel: 19 },
    { type: 4, channel: 19 },
    { type: 9, channel: 19 },
  ]
  expect(firstChoice(order({ list: [...unknown, alipay] })).row).toBe(alipay)
  const info = order({ list: [{ type: 2 }, ...unknown] })
  expect([firstRows(info), hasMoreRows(info)]).toEqual([[], false])
  // The balance is ticked because of type 2 and takes 50 of the 80; the remaining 30 has no row to
  // pay it.
  expect(selectionOf('k', info, firstChoice(info))).toBe('no channel')
})

test('coins are offered once, and the list is short at first', () => {
  expect([{}, { dcoin_discount: 2 }, { dcoin_amount: 0 }].map((info) => isUseDcoin(order(info)))).toEqual([
    true,
    false,
    false,
  ])
  const long = order({ list: [wechat, alipay, account, newCard, { type: 10, channel: 11 }] })
  expect(firstRows(long)).toHaveLength(4)
  const favouring = order({ alipayd: true, list: [wechat, alipay, account] })
  expect(firstRows(favouring)).toEqual([alipay, account])
  const free = { ...favouring, pay_amount: 0 }
  expect([long, favouring, order(), free].map(hasMoreRows)).toEqual([true, true, false, false])
})

test('the account pays only what it holds, whether or not the balance is ticked; a free order needs no row', () => {
  // The 50 held is compared with the full 80 either way, so the tick makes no difference.
  for (const balance of [true, false])
    expect(selectionOf('k', order(), { coins: false, balance, row: account })).toBe('too little')
  // Coins take 3.5 off 80, and the 76.5 held is just enough.
  const withCoins = selectionOf('k', order({ left_amount: 76.5 }), {
    coins: true,
    balance: false,
    row: account,
  })
  expect(withCoins).toMatchObject({ nChannelId: 2, bSelectDcoin: true, bSelectBalance: false })
  expect(selectionOf('k', order(), { coins: false, balance: true })).toBe('no channel')
  expect(selectionOf('k', {}, firstChoice({}))).toMatchObject({ nChannelId: 2, totalPayAmount: 0 })
})

test('without payment apps the account is chosen, also where it may only take a part, or a card where it holds too little', () => {
  const card = { type: 7, channel: 10 }
  const info = order({ alipayd: true, list: [{ type: 2 }, alipay, newCard, card, bankApp, wechat] })
  // With payment apps the very same object comes back, not a copy.
  expect(payableHere(info)).toBe(info)
  vi.spyOn(runtime, 'payment', 'get').mockReturnValue(undefined)
  expect(firstRows(payableHere(info))).toEqual([card, account, newCard])
  expect(firstRows(payableHere({ ...info, left_amount: 80 }))).toEqual([account, card, newCard])
  // The account row is added because of type 2, and is chosen since the new card has no channel.
  const here = payableHere({ ...info, list: [{ type: 2 }, newCard] })
  const choice = firstChoice(here)
  expect(selectionOf('k', here, choice)).toBe('too little')
  expect(selectionOf('k', { ...here, left_amount: 80 }, choice)).toMatchObject({ nChannelId: 2 })
})

test('an order that coins cover needs no row', () => {
  const info = order({ dcoin_can_discount: 80, list: [{ type: 1 }, newCard] })
  // Nothing is left after coins of 80, so the account's channel is sent although no row was
  // chosen.
  expect(selectionOf('k', info, { coins: true, balance: false })).toMatchObject({ nChannelId: 2 })
})
