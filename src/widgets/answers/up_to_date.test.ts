/*
 * Checks refuses: a reason is told only if it still holds after a successful second reading and
 * the page is still in front.
 */
import { beforeEach, expect, it } from 'vitest'
import { phone } from '../../../tests/phone'
import { refuses } from './up_to_date'

beforeEach(() => phone.reset())

it.each([
  { title: 'still holds', now: '商品已售罄', refused: true, told: ['商品已售罄'] },
  { title: 'holds no longer', now: '', refused: false, told: [] },
  { title: "can't be read again", now: '商品已售罄', isRead: false, refused: true, told: [] },
  { title: 'nobody waits for any more', now: '', isHere: false, refused: true, told: [] },
])('a reason that $title', async ({ now, isRead = true, isHere = true, refused, told }) => {
  // Reading swaps the reason, so an outcome shows whether it was asked for again afterwards.
  let reason = '商品已售罄'
  const read = async () => {
    reason = now
    phone.page.onTop = isHere
    return isRead
  }
  expect([await refuses(() => reason, read), phone.toasts]).toEqual([refused, told])
})
