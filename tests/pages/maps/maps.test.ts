/*
 * Plays through the map tools: the query for a line, the picker for its two points, the saved
 * lines, the converter of coordinates and the older maps. Most tests open the query and go to and
 * fro between it and the picker, whose point comes back when it is submitted. Much here is about
 * timing, so answers of the sample are held back or lost on purpose, and a test waits for an
 * address to show before it drags the map or submits. Saved lines are checked in the phone's
 * storage as well as on the screen.
 */
import type { FrameLocator } from 'playwright-core'
import { expect, test } from 'vitest'
import { originsOf } from '../../../sample/sample'
import { eventually, startPhone, type TestPhone } from '../phone'
import { holdBack, isInSight, placePhone, search } from '../steps'
import { fromAnyang, savedLines, withLines } from './lines'

/**
 * Only the whole text counts, as 查询 is also a part of 查询日期 and of other texts on the same screen.
 */
const tap = (page: FrameLocator, name: string) => page.getByText(name, { exact: true }).click()
/**
 * Waits until the first match is visible and fails if none comes, so it serves as a check without
 * an expect.
 */
const shows = (page: FrameLocator, selector: string, hasText: string | RegExp) =>
  page.locator(selector, { hasText }).first().waitFor()
/**
 * A key that was never written reads as an empty list.
 */
const storedList = async (phone: TestPhone, key: string) => JSON.parse((await phone.stored(key)) ?? '[]')

/**
 * Starts at a point that has to lie on the map. The way is made in three moves, as a map takes a
 * single jump less surely for a drag.
 */
async function drag({ host }: TestPhone, pixels: number) {
  await host.mouse.move(180, 300)
  await host.mouse.down()
  await host.mouse.move(180 + pixels, 300, { steps: 3 })
  await host.mouse.up()
}

/**
 * The picker's screen is only a locator here, so it can be handed out before a test has opened the
 * picker.
 */
async function openQuery(phone: TestPhone, extras = {}) {
  await phone.open('tools_track_query_main', extras)
  return [phone.screen('tools_track_query_sub'), phone.screen('tools_track_map_location')] as const
}

/**
 * The label is matched in part, so 经度 finds the fields for degrees, minutes and seconds in their
 * order. Fields beyond the given parts keep what they hold, while an empty part clears its field.
 */
async function type(page: FrameLocator, label: string, parts: string[]) {
  for (const [index, part] of parts.entries()) await page.getByLabel(label).nth(index).fill(part)
}
const fields = (page: FrameLocator, label: string) =>
  page.getByLabel(label).evaluateAll((inputs: HTMLInputElement[]) => inputs.map(({ value }) => value))

test('from the home page: two points, a recommended day and the line map', async () => {
  const phone = await startPhone()
  await tap(await phone.open('vexa_home'), '赛线查询')
  const [query, picker] = [phone.screen('tools_track_query_sub'), phone.screen('tools_track_map_location')]
  await tap(query, '查询')
  await phone.toast('请输入放飞地')

  await tap(query, '放飞地')
  await shows(picker, '.address', '北京市')
  await search(picker, '河南安阳')
  await shows(picker, '.address', '安阳市中心')
  // The map has come along: a small drag stays in that city.
  await drag(phone, 40)
  await shows(picker, '.address', '河南省安阳市')
  await tap(picker, '提交定位')
  await shows(query, '.block.start', '河南省安阳市')
  await tap(query, '查询')
  await phone.toast('请输入归巢地')

  await tap(query, '归巢地')
  // Both points are chosen on the same screen. The tab shows that it now stands for the end and no
  // longer for the start.
  await picker.getByRole('tab', { name: '归巢地' }).waitFor()
  await picker.getByRole('searchbox').fill('云栖')
  await picker.getByText('北京云栖赛鸽公棚').click()
  await shows(picker, '.address', '北京市顺义区')
  await tap(picker, '提交定位')
  await shows(query, '.block.end', '北京市顺义区')

  await query.getByRole('switch').click()
  await tap(query, '查询')
  await shows(query, '.days', '建议日期')
  expect(await query.locator('tr').count()).toBe(5)
  await shows(query, '.distance', /空距：4\d\d公里/)
  // Choosing a recommended day leads back to the ordinary query for that day; the next tap on 查询
  // gives recommended days again.
  await query.locator('.days button:enabled').first().click()
  await shows(query, '.days', '查询日期')
  await tap(query, '查询')
  await shows(query, '.days', '建议日期')
  // An array is also compared in length, so the repeated queries for the same two points have left
  // just one line.
  expect(await storedList(phone, 'ToolsTrackHistory')).toMatchObject([
    { start: { bStart: true }, end: { bStart: false, LocLng: '116.6531', LocCityName: '顺义区' } },
  ])

  await query.locator('.distance').click()
  const map = phone.screen('flight_path_map')
  await shows(map, '.weather', '放飞地')
  // As many labels on the map as the table had rows.
  expect(await map.locator('.label').count()).toBe(5)
  await map.locator('.label', { hasText: '顺义区' }).click()
  await shows(map, '.weather h2', /顺义区\s*4\d\d公里/)
  expect(await map.locator('.weather li').count()).toBe(3)
})

test('a line that is left open over midnight has the new day and its weather', async () => {
  // The clock has to be replaced before the page's code runs, or the page would go by the real
  // time.
  const phone = await startPhone({ isOwn: true, prepare: (host) => host.clock.install() })
  const [query] = await openQuery(phone, { j: 114.39, w: 36.1 })
  const days = query.locator('.days p')
  // Takes the text from the year to the end of its line.
  const date = /\d+年.+/.exec(await days.innerText())![0]
  // A whole day in milliseconds, so midnight is passed whatever the time was at the start.
  await phone.host.clock.fastForward(86_400_000)
  await days.filter({ hasNotText: date }).waitFor()
  await query.getByRole('button', { name: '上一天' }).isDisabled()
})

test('every label of a long line can be read on a short phone', async () => {
  const phone = await startPhone()
  await phone.host.setViewportSize({ width: 375, height: 553 })
  // The longer of the two saved lines, which brings more labels onto the map.
  const { start, end } = savedLines[1]!
  const map = await phone.open('flight_path_map', {
    StartLon: start.LocLng,
    StartLat: start.LocLat,
    EndLon: end.LocLng,
    EndLat: end.LocLat,
  })
  const labels = map.locator('.label b')
  // The call to all() doesn't wait, so the tenth label has to be there before the labels are
  // collected.
  await labels.nth(9).waitFor()
  expect(await Promise.all((await labels.all()).map(isInSight))).not.toContain(false)
})

test('the picker takes typed degrees, a city and a place of its history', async () => {
  const phone = await startPhone()
  const [query, picker] = await openQuery(phone)
  await tap(query, '放飞地')
  await shows(picker, '.address', '北京市')
  // Longitude ends at 180, so 181 is refused.
  await type(picker, '经度', ['181'])
  await tap(picker, '修改定位')
  await phone.toast('经度格式错误,请重新输入')
  // Sixty seconds are allowed and carried over: 104°03'60" becomes 104°4'0", as the fields show
  // after the change. The empty seconds of the latitude count as none.
  await type(picker, '经度', ['104', '03', '60'])
  await type(picker, '纬度', ['30', '39', ''])
  // The tap ends the typing but must not be taken as a choice on the map, which would overwrite
  // the typed degrees.
  await picker.locator('.map-area').click()
  expect(await fields(picker, '经度'), 'after a tap that closes the keyboard').toEqual(['104', '03', '60'])
  await tap(picker, '修改定位')
  await shows(picker, '.address', '四川省成都市')
  expect(await fields(picker, '经度')).toEqual(['104', '4', '0.000000'])

  await search(picker, '杭州')
  await shows(picker, '.address', '杭州市中心')
  await tap(picker, '地区')
  const cities = phone.screen('tools_track_map_area')
  await cities.getByRole('searchbox').fill('chongqing')
  await cities.getByRole('button', { name: '重庆' }).waitFor()
  // Cities are found by their pinyin in full, as above, and also by its initials alone.
  await cities.getByRole('searchbox').fill('hhht')
  await cities.getByRole('button', { name: '呼和浩特' }).click()
  await shows(picker, '.address', '内蒙古自治区呼和浩特市')
  expect(JSON.parse((await phone.stored('ToolsAreaHistory'))!)).toEqual({
    0: { CountryId: '1', StateId: '5', CityId: '55', Name: '呼和浩特' },
  })

  await tap(picker, '历史记录')
  // A click on a locator fails if it matches more than one element. So the history holds a single
  // place, the one that was searched for; typed degrees and a chosen city don't get in.
  await picker.locator('.place').click()
  await shows(picker, '.address', '杭州市中心')
  await tap(picker, '历史记录')
  await tap(picker, '清空记录')
  await picker.getByText('暂无记录').waitFor()
  // Clearing takes the key out of the storage altogether, unlike the saved lines, which leave an
  // empty list behind.
  expect(await phone.stored('ToolsLocationHistory')).toBeNull()
})

test('degrees that were only typed are submitted, or refused, and a new point ends the old result', async () => {
  const phone = await startPhone()
  const [query, picker] = await openQuery(phone, fromAnyang)
  await shows(query, '.days', '查询日期')
  await query.locator('.block.start').click()
  await shows(picker, '.address', '河南省安阳市')
  // Held back before the drag, so that the drag's address arrives only when the new degrees have
  // been typed. It must not put the old ones back.
  const address = holdBack(phone, 'map/addresses')
  await drag(phone, 40)
  await type(picker, '经度', ['104', '3', '59'])
  address()
  // Latitude ends at 90, so 91 is refused.
  await type(picker, '纬度', ['91', '39', '30'])
  await tap(picker, '提交定位')
  await phone.toast('纬度格式错误,请重新输入')
  // Only the degrees are replaced; 39 and 30 are still in the other fields, which makes 30°39'30".
  await type(picker, '纬度', ['30'])
  await tap(picker, '提交定位')
  await shows(query, '.block.start', '四川省成都市')
  // The table belonged to the old starting point, so it has to go before anyone asks for the new
  // line.
  expect(await query.locator('.result').count()).toBe(0)
  await tap(query, '查询')
  await shows(query, '.distance', /空距：15\d\d公里/)
})

test('without a position the picker starts all the same; only the newest lookup counts', async () => {
  const phone = await startPhone()
  await placePhone(phone, 'refused')
  const [query, picker] = await openQuery(phone)
  // The picker loads its map behind the query while it isn't visible yet, hence attached and not
  // visible.
  await picker.locator('.leaflet-tile').first().waitFor({ state: 'attached' })
  // The refused position is not mentioned while the picker is still hidden; the message comes once
  // the user opens it.
  expect(await phone.host.locator('.van-toast:visible').count()).toBe(0)

  const releaseFirst = holdBack(phone, 'map/addresses')
  await tap(query, '放飞地')
  await phone.toast('没有定位权限，请在手机或浏览器的设置中允许定位')
  await eventually(() => phone.sent('map/addresses')).toHaveLength(1)
  // The search takes the place of the first lookup, whose answer is still held back.
  await search(picker, '杭州')
  await shows(picker, '.address', '杭州市中心')
  // Has to listen before the answer is released, or the response could pass unnoticed. Once its
  // body has arrived in full, the overtaken address has had its chance to show.
  const late = phone.host.waitForResponse(/addresses/)
  releaseFirst()
  await (await late).finished()

  phone.sample.lose('map/addresses')
  await shows(picker, '.address', '杭州市中心')
  // The address of the new place gets lost, and the old one must not stand in for it: submitting
  // is refused below.
  await drag(phone, 30)
  await shows(picker, '.address', '定位失败')
  await tap(picker, '提交定位')
  await phone.toast('定位信息错误,请重新定位')

  const release = holdBack(phone, 'map/addresses')
  await drag(phone, 30)
  // Submitted while the address is still under way. The picker has to wait for it and then pass on
  // the place after the drag, not the one before.
  await tap(picker, '提交定位')
  release()
  await shows(query, '.block.start', '浙江省杭州市')

  await tap(query, '归巢地')
  // The same with a search: submitting at once must give the place that was searched for, not the
  // one shown until then.
  const releaseSearch = holdBack(phone, 'map/search')
  await search(picker, '成都')
  await tap(picker, '提交定位')
  releaseSearch()
  await shows(query, '.block.end', '成都市中心')
})

test('a link in an article runs the query; a failure clears the table, and an overtaken query draws nothing', async () => {
  const phone = await startPhone({ storage: withLines })
  // The article has to come from the sample's own web address, which is worked out from the host
  // that the phone runs at.
  const address = `${originsOf(new URL(phone.host.url()).host).web}/wap/`
  await phone.open('vexa_wap_view_main', { WapUrl: `${address}news-detail-6701.html` })
  await phone.host.frameLocator('iframe[title^="wap_webview_sub"]').getByText('从河南安阳到我的鸽舍').click()
  const query = phone.screen('tools_track_query_sub')
  await shows(query, '.days', '查询日期')
  await shows(query, '.block.end', '北京市')
  // Converted once: GPS lies some 500 m to the west.
  expect(Number((await storedList(phone, 'ToolsTrackHistory'))[2].start.LocLng)).toBeCloseTo(114.3924, 3)

  phone.sample.lose('map/forecast')
  await tap(query, '查询')
  await shows(query, '.result', '查询失败')
  expect(await query.locator('tr').count()).toBe(0)

  // The retry hangs on its addresses while a saved line is chosen. That line is drawn first, and
  // the late answer must then change nothing.
  const release = holdBack(phone, 'map/addresses')
  await tap(query, '重试')
  await tap(query, '我的历史赛线')
  await tap(phone.screen('tools_track_history'), '912公里赛线')
  await shows(query, 'tr', '浉河区')
  const late = phone.host.waitForResponse(/addresses/)
  release()
  await (await late).finished()
  await tap(query, '下一天')
  // Counted after a change of day, so the query is shown to go on with the chosen line.
  expect(await query.locator('tr').count()).toBe(10)
  // The two saved lines and the one from the article: neither the retry nor the choice of a saved
  // line adds another.
  expect(await storedList(phone, 'ToolsTrackHistory')).toHaveLength(3)
})

test('saved lines are renamed and deleted', async () => {
  const phone = await startPhone({ storage: withLines })
  const page = await phone.open('tools_track_history')
  await tap(page, '编辑')
  await tap(page, '删除')
  await phone.toast('未选择历史赛线')
  await tap(page, '全选')
  // A title can be changed for one line only, and both are selected here.
  expect(await page.getByRole('button', { name: '修改标题' }).isDisabled()).toBe(true)
  // Takes this line out of the selection, which leaves the first one to be renamed.
  await tap(page, '912公里赛线')
  await page.getByRole('button', { name: '修改标题' }).click()
  await page.getByPlaceholder('请输入标题').fill('安阳线')
  await tap(page, '确认')
  await tap(page, '安阳线')
  expect(await storedList(phone, 'ToolsTrackHistory')).toEqual([
    { ...savedLines[0], name: '安阳线' },
    savedLines[1],
  ])

  await tap(page, '全选')
  await tap(page, '删除')
  // The question is asked by the host page, outside the frame of the list.
  await phone.host.getByRole('button', { name: '确定' }).click()
  await page.getByText('暂无历史赛线').waitFor()
  expect(await phone.stored('ToolsTrackHistory')).toBe('[]')
})

test('what two tabs do with the saved lines is kept of both', async () => {
  const phone = await startPhone({ isOwn: true, storage: withLines })
  // A page of the same browser context shares its storage, as two tabs of one browser do.
  const tab = await phone.host.context().newPage()
  // Only the part after the # changes, so the second tab starts right at the saved lines.
  await tab.goto(phone.host.url().replace(/#.*/, '#tools_track_history'))
  const other = tab.frameLocator('iframe[name="tools_track_history"]')
  await other.getByText('912公里赛线').waitFor()

  // This query saves a third line while the other tab still lists two. Deleting there must not
  // write that older list back.
  const [query] = await openQuery(phone, fromAnyang)
  await shows(query, '.days', '查询日期')
  await tap(other, '编辑')
  await tap(other, '490公里赛线')
  await tap(other, '删除')
  await tab.getByRole('button', { name: '确定' }).click()
  // The newest line is shown first although it is stored last. Had the other tab saved its own
  // copy, only the line of 912 km would be left.
  await eventually(() => other.locator('.line b').allInnerTexts()).toEqual([
    expect.stringMatching(/^4\d\d公里赛线$/),
    '912公里赛线',
  ])
})

test('the converter changes notations, and its point goes to it alone', async () => {
  const phone = await startPhone()
  const [query, picker] = await openQuery(phone, fromAnyang)
  await shows(query, '.days', '查询日期')
  await tap(await phone.open('my_tools'), '经纬度转换')
  const page = phone.screen('tools_lnglat_conversion')
  await shows(page, '.address', '北京市')
  await type(page, '经度', ['104', '', ''])
  // Typed key by key, as the field drops what isn't a digit: 0-7.5 leaves 075. On top of 104
  // degrees, 75 minutes make 105°15'.
  await page.getByLabel('经度（分）').pressSequentially('0-7.5')
  await type(page, '纬度', ['30', '30', ''])
  await tap(page, '转换')
  await shows(page, '.result', `105°15'0.000000"`)
  await page.getByPlaceholder('原始格式').first().click()
  await page.locator('.van-picker').getByText('度分分').click()
  // The column has to come to rest on the choice first, or confirming would take the format it is
  // just leaving.
  await page.locator('.van-picker-column__item--selected', { hasText: '度分分' }).waitFor()
  await page.locator('.van-picker__confirm').click()
  // The source fields follow the new format: degrees and decimal minutes, two fields in place of
  // three.
  await eventually(() => fields(page, '经度')).toEqual(['105', '15.000000'])

  await page.locator('.address').click()
  await shows(picker, '.address', '四川省')
  // The point is neither a start nor an end here, so the picker has no tabs for them.
  expect(await picker.getByRole('tab').count()).toBe(0)
  await tap(picker, '提交定位')
  await shows(page, '.address', '四川省')
  // The query is still open and uses the same picker, but its end must stay as it was.
  expect(await query.locator('.block.end').textContent()).toContain('北京市')
})

test('the converter does without an address, but not with degrees that may lie kilometres away', async () => {
  const phone = await startPhone({ isOwn: true })
  // Permission and position belong to the whole browser context, not to this page alone.
  await phone.host.context().grantPermissions(['geolocation'])
  await phone.host.context().setGeolocation({ longitude: 116.4, latitude: 39.9 })
  await placePhone(phone, 'browser')
  phone.sample.lose('map/addresses')
  const page = await phone.open('tools_lnglat_conversion')
  await phone.toast('网络连接异常')
  await shows(page, '.address', '未知地点')
  await page.getByText('请勿用于登记鸽舍').waitFor()
  // The position itself was found, so its degrees are filled in although the address got lost.
  expect((await fields(page, '经度'))[0]).toBe('116')
  await phone.back()

  await phone.host.evaluate(() => {
    const rough = { lng: 116.4, lat: 39.9, isRough: true }
    // Replaces the source of positions with one that calls its result rough. The address may still
    // be shown, but the fields stay empty, so nobody takes such degrees for exact.
    globalThis.phone.outside.satellites = async () => rough
  })
  const next = await phone.open('tools_lnglat_conversion')
  await phone.toast('请在手机设置的定位权限中打开“精确位置”')
  await shows(next, '.address', '北京市')
  expect(await fields(next, '经度')).toEqual(['', '', ''])
})

test('an address that comes late leaves the field in sight that the user types into', async () => {
  const phone = await startPhone({ isOwn: true })
  await phone.host.evaluate(() => {
    // The position arrives only when the test fires this event, by which time the user is already
    // typing.
    const found = new Promise((resolve) => addEventListener('found', resolve, { once: true }))
    globalThis.phone.outside.satellites = () => found.then(() => ({ lng: 116.4, lat: 39.9, isRough: true }))
  })
  const page = await phone.open('tools_lnglat_conversion')
  // Leaves about as little height as an open keyboard would, so an address that takes up room can
  // push the field out of sight.
  await phone.host.setViewportSize({ width: 375, height: 300 })
  const field = page.getByLabel('纬度（度）')
  await field.pressSequentially('39')
  await phone.host.evaluate(() => dispatchEvent(new Event('found')))
  await shows(page, '.address', '北京市')
  await eventually(() => isInSight(field)).toBe(true)
})

test('coordinates that come before the map take the place of the own position', async () => {
  const phone = await startPhone({ isOwn: true })
  // The executor of a promise runs at once, so release is set before anything can call it.
  let release!: () => void
  const held = new Promise<void>((resolve) => (release = resolve))
  // Holds back the map's library, so the coordinates are there before any map can take them.
  await phone.host.route(/leaflet.*\.js/, (route) => held.then(() => route.continue()))
  const [query, picker] = await openQuery(phone, fromAnyang)
  await shows(query, '.days', '查询日期')
  await query.locator('.block.start').click()
  await picker.getByText('地图加载中...').waitFor()
  release()
  await shows(picker, '.address', '河南省安阳市')
  // The dot marks the phone's own position, which must not take over once coordinates were given.
  expect(await picker.locator('.map-dot').count()).toBe(0)
})

test("the partner's page opens only from a web address", async () => {
  const phone = await startPhone({ as: '10026001' })
  // Once decoded, the address starts with javascript: and not with http, so the page has to report
  // an error instead of loading it into its frame.
  phone.sample.answer('vexa/access_token', { code: 0, data: { redirect_url: 'javascript%3Aalert(1)' } })
  const page = await phone.open('gps_footring_main')
  await page.getByText('数据异常，请稍后再试').waitFor()
  // Without a body the sample goes back to its own answer, and the retry succeeds.
  phone.sample.answer('vexa/access_token')
  await tap(page, '重试')
  const partner = phone.host.locator('iframe[title^="gpsFootringSub_"]')
  await partner.contentFrame().getByText('我的足环').waitFor()
  expect(await partner.getAttribute('src')).toMatch(/\?owner=10026001&v=\d+$/)
  expect(phone.sent('vexa/access_token')[0]).toEqual({ resname: 'gpsring' })
})

/** The first window writes what it is told into the browser's title. Gives its id. */
const listenForPoints = ({ host }: TestPhone) =>
  host.evaluate(() => {
    const [first] = phone.windows.list
    // The title can be polled from outside the page, which makes it a simple way to hand the point
    // to the test.
    first!.listen('UpdateMapLocation', (point) => (document.title = JSON.stringify(point)))
    return first!.id
  })

test('the older maps tell the address under their pin', async () => {
  const phone = await startPhone()
  const listener = await listenForPoints(phone)
  // The id tells the map which window is to hear of the point.
  await phone.open('map_location', { InitLongitude: '120.16', InitLatitude: '30.28', WebviewId: listener })
  await eventually(() => phone.host.title()).toMatch(/"LocationCityName":"杭州市".*"Longitude":120.16/)
  phone.sample.lose('map/addresses')
  await drag(phone, 30)
  // A point without an address is reported with a longitude of 0, not with the one under the pin.
  await eventually(() => phone.host.title()).toMatch(/无效的地址.*"Longitude":0/)

  const input = await phone.mount('position_input')
  await input.locator('.map-dot').waitFor()
  await drag(phone, 30)
  await shows(input, '.address-bar', '北京市')
})

test('a map that found no network loads at a tap, and a mouse drags it on a wide screen', async () => {
  const phone = await startPhone({ isDesktop: true })
  await phone.host.route(/leaflet.*\.js/, (route) => route.abort())
  const picker = await phone.open('tools_track_map_location')
  await picker.locator('.network-failure').waitFor()
  // Lifts the block on the map's library, so that the tap can load it this time.
  await phone.host.unrouteAll()
  await tap(picker, '网络不给力，点击屏幕重试')
  await shows(picker, '.address', '北京市')
  const before = await fields(picker, '经度')
  // The drag starts in the middle of the map and ends at 300, 200 within it; the steps between
  // make it a movement the map can follow.
  await picker
    .locator('.map-area')
    .dragTo(picker.locator('.map-area'), { targetPosition: { x: 300, y: 200 }, steps: 4 })
  await eventually(() => fields(picker, '经度')).not.toEqual(before)
})
