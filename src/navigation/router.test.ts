/*
 * Checks which window a jump opens for a given code, key and added data. Jumps go through
 * `gotoOtherView`, which is awaited, or through `gotoView`, on a simulated phone that records
 * windows, dialogs and toasts. Entry 0 of `phone.windows` is the page a test starts on, so the
 * first opened window is entry 1, and a length of 1 means that nothing opened.
 */
import type { Extras } from '@/runtime'
import { beforeEach, describe, expect, it } from 'vitest'
import { phone } from '../../tests/phone'
import { plusStorageSetItem } from '@/core/storage'
import { gotoOtherView } from './jump'
import { gotoView } from './router'

beforeEach(phone.reset)

/**
 * The login state is stored as the string "true", not as a boolean.
 */
const logIn = () => plusStorageSetItem('LoginState', 'true')

/** What the jump opened: page, window id and extras. */
function opened() {
  const window = phone.windows[1]
  // Ten digits at the end of an id become `stamp`, so that the table can list fixed ids; ids
  // without them, such as `vexa_mygp_main`, stay as they are. The result is undefined when no
  // window opened.
  return window && [window.address.split('?')[0], window.id.replace(/\d{10}$/, 'stamp'), window.extras]
}

describe('codes', () => {
  // The key and the added data go into the jump, and the columns before them are expected from it.
  // A code may be a number or a string, as "60" shows.
  it.each<[code: number | string, page: string, id: string, extras: Extras, key?: string, plusData?: Extras]>(
    [
      [33, 'loft_ranked_match_index_main', 'loft_ranked_match_index_main_stamp', { Cate: 'league' }],
      [34, 'vexa_mygp_main', 'vexa_mygp_main', {}],
      [8, 'lf_bussiness_main_detail', 'lf_bussiness_main_detail', { unique_key: 'k' }, 'k'],
      ['60', 'vexa_mall_goods_list_main', 'vexa_mall_goods_list_auction_stamp', { CateType: 'auction' }],
      [104, 'intercontinental/intercontinental_loft_main', 'intercontinental_loft_main_stamp', {}],
      [
        135,
        'mall/integral/integral_goods_detail',
        'integral_goods_detail_stamp',
        returnTo('IntegralGoods'),
        'k',
      ],
      [
        99,
        'vexa_live_match_channel_main',
        'vexa_live_match_channel_main_stamp',
        { name: '', PlatformType: '3', CateType: 'shack' },
        '3',
        { second_key: 'shack' },
      ],
      [
        38,
        'tools_track_query_main',
        'tools_track_query_main_stamp',
        { j: '116.4', w: '39.9' },
        '',
        { j: '116.4', w: '39.9' },
      ],
      [1039, 'account_security/change_bind_tel_1', 'personal_tel_stamp', {}],
      [1010, 'system_set_main', 'system_set_main', {}],
    ],
  )('%s opens %s', async (code, page, id, extras, key, plusData) => {
    await gotoOtherView(code, key, undefined, plusData)
    expect(opened()).toEqual([page, id, extras])
  })

  // The table above can already call this, because function declarations are hoisted; `test_page`
  // is the id of the starting window.
  function returnTo(From: string) {
    return { GoodsId: 'k', FromData: { From, FromViewId: 'test_page' } }
  }

  // Strings have to match a code exactly: "053", " 53" and "53.0" don't count as 53. "constructor"
  // guards against finding a member that plain objects inherit.
  it.each([0, 57, 124, 30, 1041, '053', ' 53', '53.0', undefined, 'constructor'])(
    '%j opens nothing',
    (code) => {
      gotoView(code, 'k')
      expect(phone.windows).toHaveLength(1)
    },
  )

  it('needs the network, whatever the code', async () => {
    phone.connection = 'none'
    // Code 0 opens nothing even with a network, yet it brings the dialog too, so the connection is
    // tested before the code matters.
    for (const code of [0, 32, 10000, 'unknown']) await gotoOtherView(code, '13800000000')
    expect(phone.dialogs).toEqual(Array(4).fill('网络连接异常，请稍候重试。'))
    expect(phone.windows).toHaveLength(1)
  })

  it('gives a news article the column 0 only when nothing came with the jump', () => {
    gotoView(1, 'a/../b')
    // An empty `second_key` still counts as added data, so the column stays undefined instead of
    // 0.
    gotoView(1, 'a', { second_key: '' })
    const [plain, decorated] = phone.windows.slice(1).map(({ extras }) => extras)
    // The slashes of the key are encoded, which keeps `..` from climbing out of the path.
    expect(plain).toMatchObject({ WapUrl: 'https://m.vexa.example/news-detail-a%2F..%2Fb.html', Column: 0 })
    expect(decorated!.Column).toBeUndefined()
  })

  it('asks for the login, and lets the login page open what needs no more than that', () => {
    gotoView(52)
    gotoView(1021)
    const [pigeons, cards] = phone.windows.slice(1).map(({ extras }) => extras)
    // Code 52 names the page that the login page opens itself, while 1021 gives it an event to
    // fire when the login succeeds.
    expect(pigeons).toMatchObject({ OpenViewUrl: 'my_pigeon_main', OpenViewId: 'my_pigeon_main' })
    expect(cards).toMatchObject({ UpdateEventName: 'VexaLoginSucceed' })
    logIn()
    gotoView(67)
    expect(phone.toasts).toEqual(['您已登录'])
  })

  it('opens after the login only what has asked for it last', () => {
    gotoView(1021)
    gotoView(74)
    logIn()
    phone.page.fire('VexaLoginSucceed')
    const pages = phone.windows.map(({ address }) => address.split('?')[0])
    // Entries 1 and 2 are the two login pages, so the slice holds what the event opened: the page
    // of the later jump, 74, and nothing for 1021.
    expect(pages.slice(3)).toEqual(['tools/footring_score_query_main'])
  })
})

describe('outside links', () => {
  // The host itself decides: the own site's name in a query, at the start of a longer host or
  // before an `@` still makes an outside link. Other schemes and relative addresses open nothing.
  it.each([
    ['https://news.example/a?b=1', 'external_links_main'],
    ['https://m.vexa.example/about.html', 'vexa_wap_view_main'],
    ['https://evil.example/?m.vexa.example', 'external_links_main'],
    ['https://m.vexa.example.evil.example/', 'external_links_main'],
    ['https://m.vexa.example@evil.example/', 'external_links_main'],
    ['javascript:alert(1)', undefined],
    [' JavaScript://m.vexa.example/%0aalert(1)', undefined],
    ['data:text/html,<script>alert(1)</script>', undefined],
    ['file:///etc/passwd', undefined],
    ['about.html', undefined],
    ['', undefined],
    [undefined, undefined],
  ])('%s', async (url, page) => {
    // The address is the third argument; the key is a different address, and it must not step in
    // when the third is empty or undefined.
    await gotoOtherView(13, 'https://key.example/', url)
    expect(opened()?.[0]).toBe(page)
  })
})

describe('what a web page adds to its link', () => {
  it("can't take the place of a return record or of the target", () => {
    // The string under `FromData` and the foreign `GoodsId` must not replace what the jump sets
    // itself.
    const query: object = { FromData: 'x', GoodsId: 'other', From: 'link', second_key: 'v2', url: 'x' }
    gotoView(16, 'lot', query)
    gotoView(1031, '', query)
    const [lot, account] = phone.windows.slice(1).map(({ extras }) => JSON.parse(JSON.stringify(extras)))
    // `From` from the link ends up inside the return record, and `second_key` is passed on, but
    // `url` is dropped.
    expect(lot).toEqual({
      GoodsId: 'lot',
      FromData: { From: 'link', FromViewId: 'test_page' },
      Classis: false,
      second_key: 'v2',
    })
    // Code 1031 takes over none of the five keys.
    expect(account).toEqual({})
  })

  it('passes the return record of a page of the app on', () => {
    const FromData = {
      From: 'personal',
      FromViewId: 'personal_1',
      RefreshEvent: 'RefreshAccountInfo',
    } as const
    // A `FromData` object passes unchanged, whereas the string "x" in the test above was dropped.
    gotoView(1031, '', { FromData })
    expect(phone.windows[1]!.extras).toEqual({ FromData })
  })
})
