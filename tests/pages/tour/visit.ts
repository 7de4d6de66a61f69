import type { Locator, Page, Request } from 'playwright-core'
import type { PageExtras, PagePath } from '../../../src/core/windows'
import { putPhonesAway, startPhone, TIMEOUT, type PhoneOptions, type TestPhone } from '../phone'
import { faultsOfFailure, faultsOfScreen, newsOf, retryWord } from './faults'
import { lookAtPhone, tidyPhone, watchDocument, type Look, type Round } from './in_phone'

/** "操作失败，请稍后再试", which no page has a rule of its own for. */
const REFUSAL = 108

/** How long a screen that seems at rest may take to lose a fault: a script from the cache loads unseen. */
const PATIENCE = 3000

/** The text or label of what to tap, or anything else that a user does. */
type Step = string | ((phone: TestPhone) => Promise<unknown>)

type Extras<Page extends PagePath> = PageExtras[Page] | ((phone: TestPhone) => PageExtras[Page])
type Opening = {
  [Page in PagePath]: { page: Page } & (Record<never, never> extends PageExtras[Page]
    ? { extras?: Extras<Page> }
    : { extras: Extras<Page> })
}[PagePath]

/** One screen of a tour. */
export type Line = Opening &
  Pick<PhoneOptions, 'as' | 'storage' | 'userAgent'> & {
    /** Tells lines of the same page apart, where their taps don't. */
    name?: string
    /** Prepares the phone or the sample association. */
    before?: (phone: TestPhone) => unknown
    /** The way from the page to the screen. The second round fails the requests of the last step only. */
    taps?: Step[]
    /** The page to be seen in the end; without taps it is the one opened. */
    shows?: PagePath
    /** The result code that the sample association rightly answers with. */
    code?: number
    /** What the screen asks for only adds to it: it need say nothing when that fails. */
    optional?: boolean
    /** It is meant to show nothing, as a mask is. */
    blank?: boolean
  }

export interface VisitOptions {
  width?: number
  height?: number
  fontSize?: string
  /** The words of a fault that is there on purpose: nobody waits for it to go. */
  meant?: string
  /** Gets the phone while it shows the screen. */
  onScreen?: (phone: TestPhone) => Promise<unknown>
}

/** What is under way on the network, and what the server didn't have. */
function watchNetwork(host: Page) {
  const open = new Set<Request>()
  const unanswered = new Set<string>()
  const matters = (request: Request) =>
    !['media', 'eventsource'].includes(request.resourceType()) &&
    !/\/(statistics|streams)\//.test(request.url())
  host.on('request', (request) => matters(request) && open.add(request))
  host.on('requestfinished', (request) => open.delete(request))
  host.on('requestfailed', (request) => open.delete(request))
  host.on('response', (response) => {
    const request = `${response.request().method()} ${new URL(response.url()).pathname}`
    if (response.status() >= 400) unanswered.add(`the sample association has no answer to ${request}`)
  })
  const underWay = () => [...open].find((request) => !request.frame().isDetached())?.url()
  return { unanswered, underWay }
}

/** Goes to a line's screen on a phone of its own. With `answered`, the look of the first round, it is the second. */
export async function visit(
  line: Line,
  round: Round,
  answered: Look | undefined,
  options: VisitOptions = {},
) {
  const { width = 375, height = 812, fontSize, meant } = options
  await putPhonesAway()
  const phone = await startPhone({
    as: line.as,
    userAgent: line.userAgent,
    storage: { ...(fontSize && { SystemFontSizeIndex: fontSize }), ...line.storage },
    tidy: (host) => host.evaluate(tidyPhone),
    async prepare(host) {
      await host.setViewportSize({ width, height })
      await host.addInitScript(watchDocument, REFUSAL)
    },
  })
  const { host } = phone
  const network = watchNetwork(host)
  const reached = new Set<string>()

  /** Looks until nothing has been under way for two looks, and then while faults may yet go away. */
  async function settle(check: (look: Look) => string[] = () => []) {
    const end = Date.now() + TIMEOUT
    let calm = 0
    let faultySince: number | undefined
    for (;;) {
      const request = network.underWay()
      const look = await host.evaluate(lookAtPhone)
      const unrest = request ?? network.underWay() ?? look.unrest
      calm = unrest ? 0 : calm + 1
      if (unrest && Date.now() > end) return { look, faults: [`doesn't come to rest: ${unrest}`] }
      if (calm < 2) continue
      for (const { page } of look.views) reached.add(page)
      const faults = check(look)
      faultySince ??= Date.now()
      const isMeant = meant && faults.join().includes(meant)
      if (!faults.length || isMeant || Date.now() - faultySince >= PATIENCE) return { look, faults }
    }
  }

  /** Taps the uppermost thing of that name; a whole text goes before a part of one. */
  async function tap(name: string | RegExp, inButton = false, isNeedless?: (look: Look) => boolean) {
    for (const end = Date.now() + TIMEOUT; Date.now() < end;) {
      const look = await host.evaluate(lookAtPhone)
      const { views, dialog } = look
      if (isNeedless?.(look)) return
      const places = dialog
        ? [host.locator('.van-dialog, .van-action-sheet')]
        : views
            .map((_view, index) => host.frameLocator(`[data-view="${index}"]`).locator('body'))
            .toReversed()
      const named = (place: Locator, exact: boolean) =>
        inButton
          ? place.locator('button, [role=button]', { hasText: name })
          : place.getByText(name, { exact }).or(place.getByLabel(name, { exact }))
      for (const exact of [true, false]) {
        for (const place of places) {
          const found = named(place, exact).filter({ visible: true })
          if (!(await found.count())) continue
          if (!isNeedless) return found.first().click()
          if (
            await found
              .first()
              .click({ timeout: 1500 })
              .then(
                () => true,
                () => false,
              )
          )
            return
        }
      }
    }
    throw new Error(`There is no "${name}" to tap`)
  }

  const begin = (round: Round) =>
    host.evaluate((round) => Object.assign(window.tour, { round, asked: [], toasts: [] }), round)

  const thrown = () => phone.errors.map(({ message }) => `throws ${message.split('\n')[0]}`)

  function faultsOfAnswered(look: Look) {
    const expected = line.shows ?? (line.taps?.length ? undefined : line.page)
    const pages = look.views.map(({ page }) => page)
    const isThere = expected ? pages.includes(expected) : pages.length > 0
    return [
      ...(isThere ? [] : [`shows ${pages.join(' + ') || 'nothing'} in place of ${expected ?? 'a page'}`]),
      ...look.refusals
        .filter(({ code }) => code !== line.code)
        .map(({ path, code }) => `the sample association refuses ${path} with ${code}`),
    ]
  }

  const { page, extras, taps = [] } = line
  const open = () => phone.open(page, (typeof extras === 'function' ? extras(phone) : extras) as never)
  await line.before?.(phone)
  let pagesBefore: string[] = []
  for (const [index, step] of [open, ...taps].entries()) {
    if (index) pagesBefore = (await settle()).look.views.map(({ page }) => page)
    if (index === taps.length) await begin(round)
    await (typeof step === 'string' ? tap(step) : step(phone))
  }
  const { look, faults } = await settle((look) => [
    ...faultsOfScreen(look, line.blank),
    ...(!answered
      ? faultsOfAnswered(look)
      : line.optional
        ? []
        : faultsOfFailure(round, look, answered, pagesBefore)),
  ])
  await options.onScreen?.(phone)

  // Whether a retry works doesn't depend on how the request has failed.
  const retry = round === 'refused' && newsOf(look, answered!).buttons.find((text) => retryWord.test(text))
  if (retry && !faults.length) {
    await begin('answered')
    // A screen that polls may mend itself before the tap lands.
    await tap(retry, true, (look) => !newsOf(look, answered!).buttons.includes(retry))
    const again = await settle((look) => [
      ...faultsOfScreen(look, line.blank),
      ...(look.asked.length ? [] : ['asks nothing']),
      ...(newsOf(look, answered!).buttons.includes(retry) ? ['still shows the failure'] : []),
    ])
    faults.push(...again.faults.map((fault) => `after "${retry}": ${fault}`))
  }

  faults.unshift(...new Set(thrown()), ...network.unanswered)
  phone.errors.length = 0
  return {
    look,
    reached,
    faults: round === 'answered' ? faults : faults.map((fault) => `${round}: ${fault}`),
  }
}

/** Both rounds, up to the first that finds a fault: the phone still shows it then. */
export async function checkLine(line: Line, options?: VisitOptions) {
  const first = await visit(line, 'answered', undefined, options)
  if (first.faults.length || !first.look.asked.length) return first
  for (const round of ['refused', 'without data'] as const) {
    const { faults } = await visit(line, round, first.look, options)
    if (faults.length) return { ...first, faults }
  }
  return first
}
