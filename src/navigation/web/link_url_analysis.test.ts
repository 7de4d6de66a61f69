/*
 * Checks which screen Match names for a link, and that a tap in rich text jumps there. The jump
 * itself is mocked, so the tests look only at the arguments that gotoOtherView receives.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { phone } from '../../../tests/phone'
import { LinkUrlAnalysis } from './link_url_analysis'

/**
 * Created through vi.hoisted because vi.mock is moved above the imports and its factory needs the
 * function by then.
 */
const { gotoOtherView } = vi.hoisted(() => ({ gotoOtherView: vi.fn() }))
vi.mock('../jump', () => ({ gotoOtherView }))
// Match compares a link's origin with this one to recognise the app's own documents.
vi.stubGlobal('location', { origin: 'https://app.vexa.example' })
beforeEach(() => {
  phone.reset()
  gotoOtherView.mockClear()
})

const site = 'https://m.vexa.example'
test.each([
  [`${site}/news-detail-6701.html?from=app&v=1`, 1, '6701'],
  [`${site}/award/news-detail-a_1.html#top`, 25, 'a_1'],
  [`${site}/gold/news-detail-52.html`, 156, '52'],
  ['https://expo.vexa.example/topics-detail-88.html', 5, '88'],
  [`${site}/match-detail-ss2601.html`, 2, 'ss2601'],
  [`${site}/goods-detail-sp4001.html`, 15, 'sp4001'],
  [`${site}/market-subject-zc12.html`, 53, 'zc12'],
  [`${site}/market-subject.html`, 51, ''],
  [`${site}/store-mj3.html`, 54, 'mj3'],
  [`${site}/live-seller-zb7.html`, 128, 'zb7'],
  [`${site}/live-seller-list.html`, 127, ''],
  ['http://m.vexa.example/news-detail-6702.html', 1, '6702'],
  ['tel:010-85550123', 10000, '010-85550123'],
  // Pages without a screen of their own, and a look-alike of the association's site.
  [`${site}/about-us.html`, 13, ''],
  [`${site}/news-detail-1/../2.html`, 13, ''],
  ['https://m.vexa.example.evil.test/news-detail-1.html', 13, ''],
])('%s names a screen', (link, type, unique_key) => {
  expect(new LinkUrlAnalysis().Match(link)).toMatchObject({ type, unique_key })
})

// Covers empty text, a relative address, a script and the app's own origin, in that order.
test.each(['', 'news-detail-1.html', 'javascript:alert(1)', 'https://app.vexa.example/pages/x.html#part'])(
  '"%s" names nothing',
  (link) => expect(new LinkUrlAnalysis().Match(link)).toBe(false),
)

test.each([
  [`${site}/match-detail-7.html?Name=%E7%A7%8B%3D%E8%B5%9B`, 2, '7', { Name: '秋=赛' }],
  ['https://evil.example/?ShareTitle=Vexa', 13, '', {}],
])(
  'a tap on %s in rich text opens its screen once, however often the text was analysed',
  (href, ...opened) => {
    // Collects the handlers in order, so that one event can be passed through all of them as a
    // browser would.
    const handlers: ((event: object) => void)[] = []
    const container = { addEventListener: (_: string, handler: () => void) => handlers.push(handler) }
    new LinkUrlAnalysis(container as unknown as Element)
    new LinkUrlAnalysis(container as unknown as Element)
    new LinkUrlAnalysis(null)

    const event = {
      target: { closest: () => ({ href }) },
      defaultPrevented: false,
      // Has to set the flag, because the second handler finds out from it that the tap has been
      // dealt with.
      preventDefault: () => (event.defaultPrevented = true),
    }
    handlers.forEach((handler) => handler(event))
    expect(gotoOtherView.mock.calls).toEqual([[opened[0], opened[1], href, opened[2]]])
  },
)
