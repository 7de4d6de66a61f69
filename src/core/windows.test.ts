/*
 * Runs the window functions against a simulated phone whose window list is reset before each test.
 * Cases fill that list in opening order, call a function and compare the ids that are left, so
 * position and parent decide each outcome.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { phone, TestWindow } from '../../tests/phone'
import { backToSpecifiedPage, closeMultipleWebview, getCommonSuyStyle, GetTimeVersion } from './windows'

beforeEach(phone.reset)

/** Opens windows in order; "b>a" is a child of a. */
function openWindows(...names: string[]) {
  phone.windows = []
  for (const name of names) {
    // "b_sub>b" gives the id b_sub and the parent b. The parent must be listed earlier, as only
    // windows already in the list are searched; without one it is null.
    const [id, parent] = name.split('>') as [string, string?]
    const window = new TestWindow(id, id)
    window.parent = phone.windows.find((other) => other.id === parent) ?? null
    phone.windows.push(window)
  }
}
const open = () => phone.windows.map(({ id }) => id).join(' ')

it('takes the next higher multiple of five seconds as the version stamp', () => {
  vi.useFakeTimers()
  // 100.2 s rounds up to 101, and 101 + 5 - 1 = 105. An exact multiple moves on too: 100 gives
  // 105, and 104.9 rounds to 105, which gives 110.
  for (const [now, stamp] of [
    [100_000, 105],
    [100_200, 105],
    [104_900, 110],
  ] as const) {
    vi.setSystemTime(now)
    expect(GetTimeVersion()).toBe(stamp)
  }
  vi.useRealTimers()
})

it('places a child page below the title bar, or over the whole page', () => {
  expect(getCommonSuyStyle(64, 0, 10)).toMatchObject({ top: '74px', bottom: '0px' })
  expect(getCommonSuyStyle(0, 0)).toMatchObject({ top: '0px', bottom: '0px' })
})

describe('going back over several windows', () => {
  it('closes what was opened after the target, and leaves its children', () => {
    // After b come b_sub, c and d; b_sub has a parent and is passed over.
    openWindows('a', 'b', 'b_sub>b', 'c', 'd')
    backToSpecifiedPage('b')
    expect(open()).toBe('a b b_sub')
  })

  it('finds a target by its page when its id carries a stamp', () => {
    openWindows('reset_password_main_1798265100', 'next')
    backToSpecifiedPage('reset_password_main')
    expect(open()).toBe('reset_password_main_1798265100')
  })

  it('opens the next page although the calling page closes', () => {
    vi.useFakeTimers()
    openWindows('a', 'caller')
    backToSpecifiedPage('a', 'none', 0, { url: 'wox_common_error', id: 'next' })
    // The opening was ordered with a delay of 1000 ms before the caller closed, so it falls due
    // here.
    vi.advanceTimersByTime(1000)
    expect(open()).toBe('a next')
    vi.useRealTimers()
  })

  // A start that is a child counts as its top-level window. A missing end closes everything later;
  // a missing start, or an end before the start, closes nothing. Children go with their parent.
  it.each([
    { from: 'a_sub', to: 'c', left: 'a a_sub c' },
    { from: 'a', to: 'c', includeStart: true, left: 'c' },
    { from: 'a', to: 'c', includeEnd: true, left: 'a a_sub' },
    { from: 'a', to: 'nowhere', left: 'a a_sub' },
    { from: 'nowhere', to: 'c', left: 'a a_sub b b_sub c' },
    { from: 'c', to: 'a', left: 'a a_sub b b_sub c' },
  ])('closes the windows between $from and $to', ({ from, to, includeStart, includeEnd, left }) => {
    openWindows('a', 'a_sub>a', 'b', 'b_sub>b', 'c')
    closeMultipleWebview(from, to, includeStart, includeEnd)
    expect(open()).toBe(left)
  })

  it('never closes what was there before the start, whatever children it has got since', () => {
    // home_network is younger than order but belongs to home, so only login closes at first. Then
    // home counts as tabs, and of the later windows just order and pay have no parent.
    openWindows('tabs', 'home>tabs', 'mine>tabs', 'order', 'login', 'home_network>home', 'pay')
    closeMultipleWebview('order', 'pay')
    expect(open()).toBe('tabs home mine order home_network pay')
    closeMultipleWebview('home', 'nowhere')
    expect(open()).toBe('tabs home mine home_network')
  })
})
