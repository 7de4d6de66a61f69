/*
 * Checks which taps count when the thing under the finger changes between them, through the page
 * itself, an answer, a closing dialog or another window. The taps are sent to fixed coordinates,
 * measured before the first one, because a locator would follow its element to a new place. The
 * gaps between taps and the delays of the answers are real milliseconds and decide each case.
 * `inHurry` surrounds the timed parts, and the fixture page `taps` supplies most of the buttons.
 * The outcome is read from the page, the sent requests or the open windows.
 */
import type { FrameLocator, Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import { eventually, startPhone } from '../phone'
import { fingersOn } from '../auction/quick_browse/fingers'
import { inHurry } from '../steps'

const pause = (ms: number) => new Promise((done) => setTimeout(done, ms))

test.each([
  ['', undefined],
  [', also on its side', 'landscape'],
] as const)(
  'the second tap of a double tap counts only where it meets what the first one has met%s',
  async (_name, orientation) => {
    const phone = await startPhone()
    const page = await phone.mount('taps')
    // The page's own window is reached through the frame that holds it; `undefined` leaves the
    // orientation unset in the first round.
    await page.locator('main').evaluate((_main, orientation) => {
      const { runtime } = frameElement as HTMLIFrameElement
      runtime!.window.setStyle({ orientation })
    }, orientation)
    /** Taps where the things lie now, whatever has taken their place by then. */
    async function tap(...targets: Locator[]) {
      // All places are measured before the first tap, so a later tap lands on the old spot even if
      // the list has moved up.
      const boxes = await Promise.all(targets.map((target) => target.boundingBox()))
      await inHurry(phone.host, async () => {
        for (const [index, box] of boxes.entries()) {
          const { x, y, width, height } = box!
          // The same locator twice in a row is sent as a double click, with a count of 2 on the
          // second press, as a browser reports it. The first target has no predecessor and gets 1.
          const clickCount = targets[index] === targets[index - 1] ? 2 : 1
          await phone.host.mouse.move(x + width / 2, y + height / 2)
          await phone.host.mouse.down({ clickCount })
          await phone.host.mouse.up({ clickCount })
          await pause(150)
        }
      })
    }
    const button = (name: string) => page.getByRole('button', { name, exact: true })

    const first = button('删除').first()
    await tap(first, first)
    // Only one entry is gone, although the next one's button has moved under the second tap.
    await page.getByText('乙丙').waitFor()
    await tap(button('关注'), button('关注'))
    // A second tap that counted would have switched this back; the same goes for the checkbox and
    // the summary below.
    await button('取消关注').waitFor()
    const agreement = page.getByRole('checkbox')
    await tap(agreement, agreement)
    await page.getByRole('checkbox', { checked: true }).waitFor()
    const summary = page.locator('summary')
    await tap(summary, summary)
    await page.getByText('第1名').waitFor()
    // Keys stay what they are when tapped, so none of the five quick taps may be swallowed: 1, 1,
    // 2, 3, 3 must give 11233.
    await tap(button('1'), button('1'), button('2'), button('3'), button('3'))
    await page.getByText('11233', { exact: true }).waitFor()
    const next = button('打开第2页')
    await tap(next, next)
    // One new window, not two. The second tap falls on the page that has just opened and must set
    // off nothing there either.
    await eventually(phone.pages).toEqual(['wox_common_error', 'fixtures/taps', 'fixtures/taps'])
    expect(await page.getByText('放大').count()).toBe(0)
  },
)

test('a tap that comes late is not meant for what an answer has brought under the finger', async () => {
  const phone = await startPhone()
  const page = await phone.mount('taps')
  const path = /^(apply|step)\.html/
  phone.sample.answer(path, { code: 0 })
  const sent = () =>
    phone.sample.requests.filter((request) => path.test(request.path)).map(({ path }) => path)
  // Both clicks go to the place the button had at first, whatever its label has become by the
  // second one.
  async function tapTwice(name: string, ms: number) {
    const { x, y, width, height } = (await page.getByRole('button', { name }).boundingBox())!
    await phone.host.mouse.click(x + width / 2, y + height / 2)
    await pause(ms)
    await phone.host.mouse.click(x + width / 2, y + height / 2)
  }
  // In both rounds the second tap comes 300 ms after the answer has changed the button: 600 - 300
  // and 1200 - 900. That is too soon, so each round sends one request.
  for (const [name, answer, tap] of [
    ['申请', 300, 600],
    ['撤回', 900, 1200],
  ] as const) {
    phone.sample.delay(path, answer)
    await inHurry(phone.host, () => tapTwice(name, tap))
    // Gives a wrongly counted tap the time to show up among the requests before they are compared.
    await pause(300)
  }
  expect(sent()).toEqual(['apply.html', 'apply.html'])

  // Whoever has seen it for half a second means it, whatever became of his last tap.
  phone.sample.delay(path, 300, 5)
  await inHurry(phone.host, async () => {
    await tapTwice('申请', 1000)
    await pause(1000)
    await tapTwice('放飞', 1000)
  })
  // Two from the rounds above and two from here make four: the second tap now comes 700 ms after
  // the answer and counts. The two taps on 放飞 add the steps.
  await eventually(sent).toEqual([...Array(4).fill('apply.html'), 'step.html', 'step.html'])
  // Emptied in place, because `sent` reads this same array; the counts below start from zero.
  phone.sample.requests.length = 0

  phone.sample.delay(path, 700, 20)
  // What is still the same counts at once, and so does what has lain there for a while.
  await inHurry(phone.host, () => tapTwice('下一羽', 900))
  // The second tap comes only 200 ms after the answer, but the button is still the same one.
  await eventually(sent).toEqual(['step.html', 'step.html'])
  // A finger may come down just beside its button.
  const next = (await page.getByRole('button', { name: '下一羽' }).boundingBox())!
  // Both taps land 2 px to the right of the button and are still meant for it. The second follows
  // 850 ms after the first, about 150 ms after the answer.
  await inHurry(phone.host, async () => {
    for (const ms of [850, 200]) {
      await phone.host.touchscreen.tap(next.x + next.width + 2, next.y + next.height / 2)
      await pause(ms)
    }
  })
  await eventually(sent).toHaveLength(4)
  // What has changed by the tap itself is no news when the answer comes.
  await inHurry(phone.host, () => tapTwice('只看本省', 900))
  // Both taps count, so the second takes back what the first has switched on.
  await page.getByRole('button', { name: '只看本省', pressed: false }).waitFor()
  await inHurry(phone.host, async () => {
    await page.getByRole('button', { name: '申请' }).click()
    await page.getByRole('button', { name: '撤回' }).waitFor()
    // So ends a press that has become a scroll.
    await page.locator('main').dispatchEvent('pointercancel')
    await page.getByRole('button', { name: '撤回' }).click()
  })
  // The label returns only if the tap on 撤回 has been let through, however recently the button had
  // appeared.
  await page.getByRole('button', { name: '申请' }).waitFor()
})

test('nor for what a closing question has uncovered', async () => {
  const phone = await startPhone()
  const page = await phone.mount('taps')
  phone.sample.answer('step.html', { code: 0 })
  // The first question lies in the host page, the second is a window of its own; both must shield
  // what is beneath them.
  for (const [opener, answer, screen] of [
    ['提醒1', '确定', phone.host],
    ['提醒2', '知道了', phone.screen('vexa_common_confirm')],
  ] as const) {
    await page.getByRole('button', { name: opener }).click()
    const button = screen.getByRole('button', { name: answer })
    await button.waitFor()
    // Lets the question settle, so that its position is final and the first tap on it counts.
    await pause(400)
    const { x, y, width, height } = (await button.boundingBox())!
    await inHurry(phone.host, async () => {
      // The first click closes the question. The second follows 500 ms later at the same place and
      // meets the page below, where it must not send a step.
      for (const ms of [500, 0]) {
        await phone.host.mouse.click(x + width / 2, y + height / 2)
        await pause(ms)
      }
    })
    await pause(200)
    expect(phone.sent('step.html')).toEqual([])
  }
})

// The cast only satisfies the type of `screen`, which expects a known page name; the fixture's
// real path is what is looked up.
test.each([
  ['half screen', 'owners', '张三', 'fixtures/owner_panel' as 'index'],
  ['question', 'taps', '提醒2', 'vexa_common_confirm'],
] as const)('who has seen a %s means it, though an answer has just come', async (...given) => {
  const [, opener, name, dialog] = given
  const phone = await startPhone()
  const page = await phone.mount(opener)
  const { x, y } = (await page.getByText(name).boundingBox())!
  // The panel and the question carry different roles, so either one is accepted.
  const box = phone.screen(dialog).getByRole('dialog').or(phone.screen(dialog).getByRole('alertdialog'))
  await inHurry(phone.host, async () => {
    await phone.host.mouse.click(x + 5, y + 5)
    await box.waitFor()
    // Long enough for the user to have seen the dialog, which is what makes the next tap count.
    await pause(1200)
    // Tells the page below that its content has changed, as an answer would, just 100 ms before
    // the tap. This must not block a tap aimed at the dialog above it.
    await page.locator('main').evaluate(() => (frameElement as HTMLIFrameElement).runtime!.contentChanged())
    await pause(100)
    // Beside the dialog, which closes it.
    await phone.host.mouse.click(x + 5, y + 5)
  })
  await box.waitFor({ state: 'hidden' })
})

/** In the host page, where windows otherwise arrive at once. */
function slideIn() {
  // @ts-expect-error The browser's own lies below it.
  delete HTMLIFrameElement.prototype.animate
  // Runs in the browser and can use nothing from the test's scope. With the native `animate` back
  // in place, the slide really takes its 1500 ms.
  phone.windows.open('fixtures/taps', 'taps_2', {
    styles: {},
    extras: { page: 2 },
    show: { autoShow: true, aniShow: 'slide-in-right', duration: 1500 },
    waiting: { autoShow: false, title: '', duration: 0 },
  })
}

test('nor for a page that slides in, however late it comes', async () => {
  const phone = await startPhone()
  const page = await phone.mount('taps')
  phone.sample.answer('step.html', { code: 0 })
  const { x, y, width, height } = (await page.getByRole('button', { name: '放飞' }).boundingBox())!
  const tap = () => phone.host.mouse.click(x + width / 2, y + height / 2)
  await inHurry(phone.host, async () => {
    await tap()
    await phone.host.evaluate(slideIn)
    // Who taps on doesn't mean what has just arrived either, but what has been there for a while.
    for (const [ms, steps] of [
      [1200, 1],
      [600, 1],
      [700, 2],
    ] as const) {
      await pause(ms)
      await tap()
      await eventually(() => phone.sent('step.html').length).toBe(steps)
    }
    // The checks in the loop pass as soon as the number fits, so this last look makes sure that no
    // further step comes after it.
    await pause(50)
    expect(phone.sent('step.html')).toHaveLength(2)
  })
})

// The columns are the shift of the clock, the gap between the taps and the windows left. Three are
// open at first, so one left means that both taps have counted, and two that only the first has.
test.each([
  ['later counts', 180000, 1000, 1],
  ['at once does not', -180000, 150, 2],
])('on the page below, a tap %s, whatever their clocks say since the phone has slept', async (...given) => {
  const [, ms, wait, left] = given
  const phone = await startPhone()
  const back = (page: FrameLocator) => page.getByRole('button', { name: '返回' })
  await back(await phone.open('about_list')).waitFor()
  const arrow = back(await phone.open('about_more_info'))
  // Moves the clock of the upper page alone by three minutes, forwards or backwards. An own
  // property hides the read-only one, so times compared between the two pages no longer agree.
  await arrow.evaluate((_arrow, ms) => {
    Object.defineProperty(performance, 'timeOrigin', { value: performance.timeOrigin + ms })
  }, ms)
  const { x, y } = (await arrow.boundingBox())!
  await inHurry(phone.host, async () => {
    // The first tap closes the upper page, and the second hits the back button of the page below
    // at the same spot.
    await phone.host.mouse.click(x + 20, y + 20)
    await pause(wait)
    await phone.host.mouse.click(x + 20, y + 20)
  })
  await pause(300)
  expect(await phone.pages()).toHaveLength(left)
})

test('a long press is a tap, also on Android, which makes no click of it', async () => {
  const phone = await startPhone()
  const page = await phone.mount('taps')
  // Android tells the page of one, but Chromium without a screen doesn't.
  await page.locator('main').evaluate((main: HTMLElement) => {
    // Stands in for the long press event by sending it at once with the press.
    main.addEventListener('pointerdown', ({ target, clientX, clientY }) => {
      const options = { bubbles: true, cancelable: true, clientX, clientY }
      target!.dispatchEvent(new MouseEvent('contextmenu', options))
    })
  })
  // Playwright's own mouse and touchscreen offer no held touch, so the gesture is sent through the
  // browser's debugging protocol.
  const devtools = await phone.host.context().newCDPSession(phone.host)
  async function hold(target: Locator, tapCount = 1) {
    const { x, y, width, height } = (await target.boundingBox())!
    const place = { x: Math.round(x + width / 2), y: Math.round(y + height / 2) }
    const press = { ...place, duration: 700, tapCount, gestureSourceType: 'touch' } as const
    await inHurry(phone.host, () => devtools.send('Input.synthesizeTapGesture', press))
    await pause(100)
  }
  // Matches by substring, so it still finds the button once its label has become 取消关注.
  const follow = page.locator('button', { hasText: '关注' })
  const agreement = page.getByRole('checkbox')
  const isTicked = () => agreement.getAttribute('aria-checked')

  await hold(follow.locator('img'))
  expect(await follow.textContent()).toBe('取消关注')
  // The second one is the second tap of a double tap.
  await hold(page.getByText('同意'), 2)
  // Ticked once: had the second press counted as well, the box would be empty again.
  expect(await isTicked()).toBe('true')

  const fingers = await fingersOn(phone)
  const { x, y } = (await agreement.boundingBox())!
  await fingers.down([x + 10, y + 10])
  // The finger moves 50 px before it lifts, which makes the press a drag, and the box must stay
  // ticked.
  await fingers.move([x + 60, y + 10])
  await fingers.up()
  await pause(100)
  expect(await isTicked()).toBe('true')
  // Here the browser would make a click of its own.
  await fingers.down([x + 10, y + 10])
  await fingers.up()
  await pause(100)
  // One change only. If the page's own tap and the browser's click both counted, the box would be
  // ticked again.
  expect(await isTicked()).toBe('false')

  // It has a menu for pictures.
  await hold(page.locator('main > img'))
  expect(await page.getByText('放大').count()).toBe(0)
  // The hold on a disabled button must do nothing; the label checked at the end covers this one
  // and the next.
  await follow.evaluate((button: HTMLButtonElement) => (button.disabled = true))
  await hold(follow)
  await follow.evaluate((button: HTMLButtonElement) => {
    button.disabled = false
    button.style.userSelect = 'text'
    // Selects the text as soon as the finger comes down, as a long press on selectable text does.
    // Such a hold is for selecting and must not press the button.
    button.addEventListener('pointerdown', () => getSelection()!.selectAllChildren(button))
  })
  await hold(follow)
  expect(await follow.textContent()).toBe('取消关注')
})
