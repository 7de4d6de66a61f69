/*
 * Plays two journeys through the races of the first loft. The first changes race and account on
 * the visit tab while a logout is still unanswered, and the second follows a clip on the details
 * page through a change of pigeon. Both start from `open`, the loft's first race; `ownOnly` and
 * `stranger` are picked from the sample so that the account has no entry in that race.
 */
import { expect, test } from 'vitest'
import { entriesOf, hasEntered } from '../../../sample/races/entries'
import { racePlans } from '../../../sample/races/plans'
import { lofts, people } from '../../../sample/world'
import { logIn } from '../news/steps'
import { eventually, startPhone } from '../phone'
import { pick } from '../pigeons/steps'

const races = racePlans.filter(({ organiser }) => organiser === lofts[0]!.key)
const [open, ownOnly] = [races[0]!, races.find(({ year }) => year === 2025)!]
const stranger = people.find(({ account }) => !hasEntered(ownOnly, account))!

test('a race for owners only offers another account, whose login outlasts a late logout', async () => {
  const phone = await startPhone({ as: stranger })
  const tab = await phone.mount('visit_tab')
  await pick(tab, tab.getByRole('button', { name: open.name }), ownOnly.name)
  await tab.getByText(`您账号绑定的手机号：${stranger.phone}不在参赛名单中`).waitFor()

  // The promise runs its callback at once, so `answer` is set before anything below can call it.
  let answer!: () => void
  const held = new Promise<void>((resolve) => (answer = resolve))
  await phone.host.route('**/passport-logout.html', async (route) => {
    // The request goes through first and its response is held, so the logout is done while the
    // page still waits to hear of it.
    const response = await route.fetch()
    await held
    await route.fulfill({ response })
  })
  await tab.getByText('切换账号').click()
  // The old login has to be gone from the store before the new one, or the wait would prove
  // nothing.
  await eventually(() => phone.stored('LoginCode')).toBeNull()
  await logIn(phone, people[0]!.account)
  await tab.getByText('鸽主：林远翔').first().waitFor()
  // Listening starts before the release; a response that came in between would otherwise be
  // missed.
  const answered = phone.host.waitForResponse('**/passport-logout.html')
  answer()
  await answered

  await phone.host.route('**/visit-gp101-1.html', (route) =>
    route.fulfill({ json: { code: 0, data: { visit: [] } } }),
  )
  await pick(tab, tab.getByRole('button', { name: ownOnly.name }), open.name)
  await tab.getByText('暂无相关信息').waitFor()
  // The late logout answer has arrived by now and must not have cleared the newer login.
  expect(await phone.stored('LoginState')).toBe('true')
})

test('a clip starts at its pigeon, and ends with the change to a pigeon without one', async () => {
  const entries = entriesOf(open)
  const unfilmedOf = (entrant: unknown) =>
    entries.find((other) => other.entrant === entrant && other.serial % 4 === 0)
  // Takes a serial such as 1, 5 or 13: the remainder by 4 is 1, and 9 or 21 drop out as multiples
  // of 3. The same entrant also needs a pigeon whose serial is a multiple of 4, which is the one
  // without a clip.
  const filmed = entries.find(({ serial, entrant }) => serial % 4 === 1 && serial % 3 && unfilmedOf(entrant))!
  const phone = await startPhone()
  const page = await phone.open('loft_visit_details_main', { VisitId: `${open.key}v${filmed.serial}` })
  const video = (await page.locator('video').elementHandle())!
  await eventually(() => video.evaluate(({ currentTime }: HTMLVideoElement) => currentTime)).toBe(2)
  await page.getByLabel('播放', { exact: true }).click()
  // A looping clip can't stop at its own end, so the pause found later comes from the change of
  // pigeon.
  await video.evaluate((element: HTMLVideoElement) => (element.loop = true))
  await eventually(() => video.evaluate(({ paused }: HTMLVideoElement) => paused)).toBe(false)

  await page.getByText(unfilmedOf(filmed.entrant)!.ring).click()
  await page.getByText('暂无视频').waitFor()
  // Asked through the handle taken earlier, which still reaches the element after the page has put
  // its notice there.
  expect(await video.evaluate(({ paused }: HTMLVideoElement) => paused)).toBe(true)
  await page.getByText(filmed.ring).click()
  await page.locator('video').waitFor()
  await page.getByRole('button', { name: '出棚时照片' }).click()
  await phone
    .screen('photo_swipe_view')
    .getByText(/2\s*\/\s*2/)
    .first()
    .waitFor()
})
