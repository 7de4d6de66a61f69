import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import unitNews from './associations/unit_news'
import { lotOf, lotsOf, nextPrice } from './auction/house'
import { offer } from './auction/offers'
import { lotKey, named } from './auction/sessions'
import type { Form } from './feature'
import { features } from './find_features'
import { DAY, times } from './kit'
import { LIVES } from './live/lives'
import { sampleNews } from './news/news'
import { Sample } from './sample'
import { lofts, people, personOf, pigeonOf, races } from './world'

// The first ring query makes the entries of all races.
vi.setConfig({ testTimeout: 60000 })

let sample: Sample
beforeEach(() => void (sample = new Sample(features)))
afterEach(() => sample.close())

const fancier = people[0]!

/** As `GET user-sync`; a refusal fails the test. */
function ask(request: string, form: Form = {}, account = fancier.account): any {
  const [method, path] = request.split(' ') as [string, string]
  const answer = sample.handle(method, `${path}.html`, form, Object.assign(sample.session(), { account }))
  expect(answer?.code, request).toBe(0)
  return answer!.data
}

function payOutside(key: string) {
  const { result } = ask(`POST payment-${key}`, { channel: '3' })
  ask('POST outside-payment', { charge: new URLSearchParams(result).get('charge') })
  sample.clock.advance(2)
}

function placesInProfile(ring: string, race: string) {
  const { dove, race: first } = ask(`GET dove-other-detail-${ring}-1`)
  const places = [...first, ...ask(`GET dove-other-detail-${ring}-2`).race]
  return { owner: dove.educator_name, places: places.filter(({ unique_key }) => unique_key === race) }
}

test('a pigeon has one owner and one place in the auction, its race, its profile and the searches', () => {
  const { race } = named.large
  const final = race!.stages.at(-1)!
  const lot = lotsOf(sample, named.large).find(({ bird }) => pigeonOf(bird!.ring))!
  const { name, dove_footring: ring, dove_owner: owner } = ask(`GET auction-detail-${lot.key}`).auction
  const rank = lot.index + 1
  const page = Math.ceil(rank / 50)
  const { table } = ask(`POST race-data-${race!.key}-result-${page}`, { stage: `${final.code}` })

  expect(owner).toBe(personOf(pigeonOf(ring)!.owner).name)
  expect(name).toContain(rank > 3 ? `${rank}名` : '军')
  expect(table).toContainEqual(expect.objectContaining({ foot_ring: ring, name: owner, rank }))
  expect(placesInProfile(ring, race!.key)).toEqual({
    owner,
    places: expect.arrayContaining([expect.objectContaining({ stage: final.code, rank })]),
  })
  const [{ user_name, list }] = ask('POST footring-search', { keyword: ring }).list
  const flights = ask(`GET dove-other-detail-${ring}-1`).race.filter(({ stage }: any) => stage >= 0)
  expect(user_name).toBe(owner)
  expect(list).toContainEqual(expect.objectContaining({ name: race!.name + final.name, rank }))
  expect(list.map(({ rank }: any) => rank)).toEqual(flights.map(({ rank }: any) => rank))
  expect(ask('POST search-auction-1', { keyword: ring })).toContainEqual(
    expect.objectContaining({ unique_key: lot.key, dove_owner: owner }),
  )
})

test("the championship's live results are those of its race and of its pigeons", () => {
  const key = ask(`GET live-detail-${LIVES.championship}`).relation_id
  const { table } = ask(`POST race-data-${key}-result-1`, { stage: '2' })
  const { list } = ask(`POST live-matches-zhibo-data-${key}`, { page: '1' })
  expect(list.map((row: any) => [row.rank, row.user_name, row.format_ring, row.speed])).toEqual(
    table.slice(0, 20).map((row: any) => [row.rank, row.name, row.foot_ring, row.speed]),
  )
  expect(new Set(list.map(({ country }: any) => country)).size).toBeGreaterThan(3)
  const { foot_ring, rank } = table.find(({ owner }: any) => owner)
  expect(placesInProfile(foot_ring, key).places).toContainEqual(expect.objectContaining({ stage: 2, rank }))
})

test('every live of the news has its room, in the state that its cell shows', () => {
  const cells = sampleNews.filter(({ type }) => type === 20)
  expect(cells.length).toBeGreaterThan(4)
  for (const { unique_key, title, live_status } of cells)
    expect(ask(`GET live-detail-${unique_key}`)).toMatchObject({ title, status: live_status })
})

test("a certified pigeon's reports are the laboratory's, and name the father of its pedigree", () => {
  const [{ data: report }] = ask('POST search-goldDna-1', { keyword: '亲子' })
  expect(ask(`GET dove-other-detail-${report.compare_flag}-1`).bloodline.father_ring).toBe(report.flag)

  const { auction } = ask(`GET auction-detail-${lotKey(named.pigeons, 3)}`)
  const keyword = auction.dove_footring
  const [{ data: card }] = ask('POST search-goldDna-1', { keyword })
  const seller = named.pigeons.seller.owner
  const [{ report_no }] = ask('GET genetesting-report-dna-1', { keyword }, seller)
  expect(auction.dove_dna).toBeTruthy()
  expect(ask(`GET genetesting-report-detail-${report_no}`, {}, seller).list).toMatchObject(card.image_list)
  expect(ask('POST genetesting-report-dna-exists', { flag: keyword }).result).toBe(true)
})

test("a won lot, new or of the past, has one price in its order, the bids and the owner's trades", () => {
  const lot = Object.assign(lotOf(sample, lotKey(named.rolling, 20))!, { rivalTimes: [] })
  offer(sample, sample.findUser(fancier.account)!, lot, nextPrice(lot))
  sample.clock.advance(DAY)

  for (const key of [`dd${lot.key}`, 'dd9002', 'dd9010']) {
    const order = ask(`POST order-wait-${key}`)
    const { unique_key, price } = order.seller[0].product[0]
    const { auction, record } = ask(`GET auction-detail-${unique_key}`)
    const trades = ['1', '2', '3'].flatMap(
      (page) => ask('POST match-statistical-search-product', { keyword: auction.dove_owner, page }).list,
    )
    expect(ask('GET order-all-1', { keyword: auction.name }).list).toHaveLength(1)
    expect(record[0]).toMatchObject({ self: true, status: 3, price: Number(price) })
    expect(ask('GET my-auction-end-1')).toContainEqual(expect.objectContaining({ unique_key }))
    expect(trades).toContainEqual(
      expect.objectContaining({ name: auction.name, price: Number(price).toFixed(2) }),
    )
  }
})

test("money from outside shows in the wallet's records, which add up to the balance", () => {
  const before = ask('GET user-sync').user.left_amount
  payOutside(ask('POST recharge', { amount: '200' }).unique_key)
  payOutside(ask('POST coupon-purchase-all50').unique_key)

  const [expense] = ask('GET transaction-pay-1')
  const records = ask('GET transaction-all-1').slice(0, 3)
  expect(expense).toMatchObject({ name: '购买50元优惠券', amount: '-9.90' })
  expect(records.map(({ amount }: any) => amount)).toEqual(['-9.90', '9.90', '200.00'])
  expect([ask('GET user-sync').user.left_amount, Number(records[0].left_amount)]).toEqual([
    before + 200,
    before + 200,
  ])
})

test('what was bought before the start is in the records of money and points, which still add up', () => {
  const { user } = ask('GET user-sync')
  const allOf = (path: string) => times(12, (page) => ask(`GET ${path}-${page + 1}`)).flat()
  const [trades, points] = [allOf('transaction-all'), allOf('integral')]

  const paid = [...ask('GET order-all-1').list, ...ask('GET genetesting-order-all-1')].filter(
    ({ pay }) => pay === 2,
  )
  const spentOn = trades.filter(({ bIncom }) => !bIncom).map(({ out_trade_no }) => out_trade_no)
  expect(paid.length).toBeGreaterThan(10)
  expect(spentOn).toEqual(expect.arrayContaining(paid.map(({ out_trade_no }) => out_trade_no)))
  for (const { integral, product } of ask('POST order-point-all-1').list)
    expect(points).toContainEqual(
      expect.objectContaining({ name: `兑换${product[0].name}`, change: -integral }),
    )

  for (const [held, rows] of [
    [user.left_amount, trades.map(({ amount, left_amount }) => [amount, left_amount])],
    [user.integral, points.map(({ change, left_number }) => [change, left_number])],
  ]) {
    let sum = 0
    for (const [amount, left] of rows.toReversed()) {
      expect(Number(left)).toBeCloseTo((sum += Number(amount)))
      expect(Number(left)).toBeGreaterThanOrEqual(0)
    }
    expect(sum).toBeCloseTo(held)
  }
})

test('the laboratory knows a pigeon on sale just when that has a DNA paper', () => {
  const lots = [0, 1].map((index) => ask(`GET auction-detail-${lotKey(named.child, index)}`).auction)
  const isKnown = (flag: string) => ask('POST genetesting-report-dna-exists', { flag }).result
  expect(lots.map(({ dove_dna, dove_footring }) => [Boolean(dove_dna), isKnown(dove_footring)])).toEqual([
    [true, true],
    [false, false],
  ])
})

test('a purchase moves the same coupons and points on every screen', () => {
  const coupons = () => [ask('GET user-sync').coupon.allow, ask('GET my-coupon-allow-1').list.length]
  const points = () => [
    ask('GET user-sync').user.integral,
    ask('POST personal-point').u_point,
    ask('POST personal-point-record-1')[0].count,
    ask('GET integral-1')[0].left_number,
  ]
  const [before] = points()
  ask('POST coupon-receive-all10')
  expect(coupons()).toEqual([4, 4])

  ask('POST buy', { product: ['sp4005'], count: '8' })
  ask('POST trade')
  const [{ unique_key }] = ask('GET order-all-1').list
  const earned = Math.floor(ask(`GET order-${unique_key}`).total_amount / 10)
  expect(coupons()).toEqual([3, 3])
  expect(ask('GET my-coupon-used-1').list).toMatchObject([{ unique_key: 'all10' }])
  payOutside(unique_key)
  sample.play('sellersShip')
  ask(`POST order-success-${unique_key}`)
  expect(points()).toEqual(Array(4).fill(before + earned))
})

test('a follow shows at what is followed, in its lists and in the news', () => {
  const [loft, lot] = [lofts[1]!, lotKey(named.parent, 0)]
  const has = (records: unknown, text: string) => JSON.stringify(records).includes(text)
  function seen() {
    const { follow, follow_number } = ask('POST gp-home', { number: loft.key }).info
    return [
      follow,
      follow_number === loft.followers + 1,
      has(ask('POST follow-follow-company').list, loft.name),
      has(ask('GET follow-info-all'), loft.name),
      ask(`GET auction-detail-${lot}`).auction.follow,
      has(ask('GET follow-auction-1'), lot),
      has(ask('POST follow-follow-auction'), lot),
    ]
  }
  for (const action of ['follow', 'cancel']) {
    ask(`POST follow-gp-${loft.key}-${action}`)
    ask(`POST follow-auction-${lot}-${action}`)
    expect(seen()).toEqual(Array(7).fill(action === 'follow'))
  }
})

test('an article from the app has the readers, pictures and name that it has been given', () => {
  const office = `vexa${fancier.association}`
  const own = { title: '秋训小记', content: '<p>今天归巢很快。</p>' }
  ask('POST culture-apply')
  ask('POST culture-article', { ...own, flag: '2' })
  ask('POST ass-manager-article', { ...own, column: '1' }, office)
  const [column] = ask(`GET culture-author-detail-${fancier.account}-1`).news
  const [notice] = ask('GET ass-manager-news-1', {}, office)
  ask('POST member-info-nickname', { nickname: '翔远' })
  const reads = times(2, () => ask(`GET news-detail-${column.unique_key}`))
  expect(reads).toMatchObject([{ browse: 1 }, { browse: 2, name: '翔远' }])
  // The app shows an office's news as a web page.
  const readPage = unitNews.web['news-detail-{key:dw\\d+}.html']
  const pages = times(2, () => readPage({ sample, keys: { key: notice.unique_key } } as never))
  expect(pages.map((page) => /\d+阅读/.exec(page)?.[0])).toEqual(['1阅读', '2阅读'])
  for (const { unique_key } of [column, notice])
    expect(ask(`GET news-detail-${unique_key}`).image).toBeUndefined()
})

test("an office sees the loft's address also after its member has registered the position", () => {
  const office = `vexa${fancier.association}`
  ask('POST member-edit-house', { dovepos: '村东二号' })
  ask(`POST ${office}-house`, { number: '7', longitude_degree: '116', latitude_degree: '40' })
  expect(ask(`GET ass-manager-member-${fancier.account}`, {}, office)).toMatchObject({
    house_number: '7',
    dovepos: '村东二号',
  })
})

test('who has just registered has won and answered nothing before', () => {
  const session = sample.session()
  const tel = '15012340000'
  const send = (path: string, form: Form) => sample.handle('POST', `${path}.html`, form, session)!
  send('passport-sms', { tel })
  const { user, ticket } = send('passport-register', { tel, captcha: '1234', quick: '1' }).data as any
  expect(ticket).toMatchObject({ prize: 0, ticket: 0 })
  expect(send('user-findpwd', { account: user.account }).data).toMatchObject({ question: {} })
})

test('a race is in the news once it is over, and has no sign-up then', () => {
  const past = races.filter(({ status }) => status === 3)
  const raceOf = ({ title = '' }) => past.find(({ name }) => title.includes(name))
  const reports = sampleNews.filter(raceOf)
  expect(reports.length).toBeGreaterThan(past.length)
  for (const report of reports) {
    const { start, end } = raceOf(report)!
    expect(report.add_time, report.title).toBeGreaterThan(start)
    expect(report.add_time, report.title).toBeLessThanOrEqual(end)
  }
  const dates = sampleNews.map(({ add_time }) => Number(add_time))
  expect(dates).toEqual(dates.toSorted((one, other) => other - one))
  const signups = ask('POST home-home').advertisement.filter(({ type }: any) => type === 2)
  for (const { unique_key } of signups) expect(races.find(({ key }) => key === unique_key)!.status).toBe(1)
})

test('who closes his account is logged out on his other phone too', () => {
  const [one, other] = [0, 1].map(() => Object.assign(sample.session(), { account: fancier.account }))
  expect(sample.handle('POST', 'user-off.html', {}, one!)?.code).toBe(0)
  const codes = times(2, () => sample.handle('GET', 'user-sync.html', {}, other!)?.code)
  expect([...codes, sample.handle('GET', 'user-sync.html', {}, one!)?.code]).toEqual([302, 300, 300])
})

test('a mistyped card number or coordinate is refused', () => {
  const session = Object.assign(sample.session(), { account: fancier.account })
  const send = (path: string, form: Form) => sample.handle('POST', `${path}.html`, form, session)?.code
  const cardid = fancier.identityNumber.replace(/^../, '99')
  expect([
    send('member-authen', { name: fancier.name, cardid }),
    send('member-edit-house', { longitude_degree: '118', longitude_minute: '77' }),
  ]).toEqual([328, 220])
})
