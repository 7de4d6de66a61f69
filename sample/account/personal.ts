/*
 * Serves a user's own settings: pay password, profile with membership level, and shipping
 * addresses. The three route tables are merged into one feature at the end. Profile handlers write
 * straight into the user's data and house, while address handlers change the list from addressesOf
 * in place. Adding and editing share write, which together with the default and delete routes
 * keeps a default address in any list that isn't empty.
 */
import type { ExpressAddress } from '../../src/account/addresses/address_book'
import type { MemberLevelInfo, MemberLevelRecord } from '../../src/account/personal/vip_level'
import type { HouseData } from '../../src/core/user_records'
import { woxGetCityData, woxGetStateID } from '../../src/widgets/places/region_tables'
import { decrypted } from './account'
import { Failure, keptForUser, type Feature, type Form, type Routes } from '../feature'
import { pageOf } from '../kit'
import { keepDataUrl } from '../uploads'
import type { User } from './users'
import { daysFromNow, people, personOf } from '../world'

/** A new account's pay password: the end of the identity number. */
export const payPasswordOf = (user: User) => user.payPassword ?? user.data.origin_cardid?.slice(-6)

const payPassword: Routes = {
  'POST payment-password-check.html': ({ form, session, user }) => {
    // A user with neither a pay password nor an identity number has undefined here, which no
    // entered text equals, so the check fails.
    if (decrypted(session, form.oldpassword ?? '') !== payPasswordOf(user)) throw new Failure(316)
  },

  'POST self-check.html': ({ form, user }) => checkIdentity(user, form),

  'POST payment-password.html': ({ form, session, user }) => {
    // There are two ways to set a pay password: without oldpassword the real name and identity
    // number must match, with it the current pay password. The codes differ, 226 and 228.
    if (form.oldpassword === undefined) checkIdentity(user, form)
    else if (decrypted(session, form.oldpassword) !== payPasswordOf(user)) throw new Failure(228)
    const password = decrypted(session, form.password ?? '')
    if (!/^\d{6}$/.test(password) || password !== decrypted(session, form.repassword ?? ''))
      throw new Failure(225)
    // From now on the end of the identity number no longer works as the pay password.
    user.payPassword = password
    user.data.bPayemntPwd = true
  },
}

function checkIdentity({ data }: User, form: Form) {
  if (form.real_name !== data.name || form.cardid !== data.origin_cardid) throw new Failure(226)
}

const profile: Routes = {
  'POST upload-portrait.html': ({ form, user }) => {
    const url = keepDataUrl(form.myfile ?? '')
    user.data.icon = url
    return { url }
  },

  'POST member-info-nickname.html': ({ sample, form, user }) => {
    const { data } = user
    if (!form.nickname) throw new Failure(317)
    // Comparing the data objects leaves the user out, so saving an unchanged nickname succeeds.
    if (sample.users.some((other) => other.data !== data && other.data.nickname === form.nickname))
      throw new Failure(320)
    data.nickname = form.nickname
  },

  'POST member-info-mail.html': ({ form, user }) => {
    user.data.mail = form.mail
  },

  'POST member-edit-house.html': ({ form, user }) => {
    // A missing part counts as 0. Text that isn't a number becomes NaN, fails the comparisons and
    // is refused like a value out of range.
    const isWithin = (part: 'longitude' | 'latitude', limit: number) =>
      Number(form[`${part}_degree`] ?? 0) <= limit &&
      Number(form[`${part}_minute`] ?? 0) < 60 &&
      Number(form[`${part}_second`] ?? 0) < 60
    // Just an empty number is refused. A form without the field passes and the stored number
    // stays, as the merge below touches only the fields sent.
    if (form.number === '') throw new Failure(331)
    if (!isWithin('longitude', 180)) throw new Failure(220)
    if (!isWithin('latitude', 90)) throw new Failure(221)
    const { house } = user
    Object.assign(house, form satisfies HouseData)
  },

  'GET member-level.html': ({ user }): MemberLevelInfo => {
    const { level } = user.data
    const grade = level?.level ?? 0
    // The amounts follow from the grade: grade 2 has 2640 and needs 3000, while grade 4 is the
    // highest and needs 0.
    return {
      desc: LEVEL_TEXT,
      level: {
        level: grade,
        title: level?.title,
        info: GRADE_RIGHTS[grade],
        amount: grade * 1000 + 640,
        need_amount: grade < 4 ? (grade + 1) * 1000 : 0,
      },
    }
  },

  'GET member-level-record-{page}.html': ({ sample, keys, session }): MemberLevelRecord[] => {
    sample.userOf(session)
    // Makes 23 records, newest first, by going round the GROWTH rows. They lie 3 to 245 days back
    // in steps of 11, and those that expire do so 365 days after their date, which is 362 to 120
    // days ahead.
    const records = Array.from({ length: 23 }, (_, index): MemberLevelRecord => {
      const [name, desc, type, need_amount] = GROWTH[index % GROWTH.length]!
      const gained = -3 - index * 11
      const expires = type === 2 ? {} : { end_time: daysFromNow(gained + 365) }
      return { name, desc, type, need_amount, create_time: daysFromNow(gained), ...expires }
    })
    return pageOf(records, keys.page)
  },
}

/**
 * Indexed by grade, 0 to 4. This table and the two constants after it stand below the handler that
 * uses them, which works because it reads them on a request, after the module has loaded.
 */
const GRADE_RIGHTS = [
  '',
  '每月一张商城优惠券',
  '每月两张商城优惠券，客服优先接待',
  '拍卖服务费九折，客服优先接待',
  '拍卖服务费八折，专属客服，优先报名活动',
]

/**
 * Rows of type 2 report growth that has expired, so their records get no end_time.
 */
const GROWTH: [name: string, desc: string, type: 1 | 2, amount: number][] = [
  ['每日签到', '连续签到7天', 1, 10],
  ['商城购物', '购买赛鸽保健沙一份', 1, 68],
  ['参加比赛', '公棚集鸽5羽', 1, 150],
  ['成长值到期', '一年前获得的成长值到期', 2, 40],
  ['完善资料', '完成实名认证', 1, 50],
]

const LEVEL_TEXT = `<h3>什么是会员等级</h3>
<p>会员等级由成长值决定，共分青铜、白银、黄金、铂金、钻石五级。等级越高，享受的权益越多。</p>
<h3>如何获得成长值</h3>
<ul><li>每日签到、完善资料</li><li>在商城购物，每消费1元得1点</li><li>参加公棚和俱乐部的比赛</li></ul>
<p>成长值自获得之日起一年内有效。</p>`

/**
 * One counter for the addresses of all users, so an id is never given twice. The first is 301.
 */
let lastAddress = 300

/** A user's shipping addresses; the first ones are those of the loft and of a friend's. */
export const addressesOf = keptForUser((user) => {
  const index = people.findIndex(({ account }) => account === user.data.account)
  // The second place is that of the person five further on, wrapping round at the end: with 12
  // people, index 9 takes 9 and 2. Users outside people start with an empty list.
  const places = index < 0 ? [] : [people[index]!, people[(index + 5) % people.length]!]
  return places.map(({ name, phone, province, city, district, loftNumber }, place): ExpressAddress => {
    const state = woxGetStateID(province)
    const cities = Object.entries(woxGetCityData(state))
    // The region table may list a place under its city's or its district's name, so either
    // matches; otherwise the first city of the province is taken. When the district itself was
    // matched, the address text below leaves it out.
    const [cityId] = cities.find(([, name]) => name === city || name === district) ?? cities[0]!
    return {
      id: ++lastAddress,
      addressee: name,
      tel: phone,
      state,
      city: cityId,
      region: 0,
      address: `${woxGetCityData(state)[cityId] === district ? '' : district}样例路${loftNumber.slice(-2)}号`,
      is_default: place === 0 ? 1 : 0,
      association: personOf(user.data.account).association,
    }
  })
})

const find = (book: ExpressAddress[], id?: string) => {
  // Ids are numbers but come from the form as text, so they are compared as text. A missing id
  // matches nothing and gives 388.
  const address = book.find((address) => `${address.id}` === id)
  if (!address) throw new Failure(388)
  return address
}

/**
 * Fills a new or existing address from the form. All refusals come before the first change to the
 * address, and its id isn't touched.
 */
function write(book: ExpressAddress[], address: ExpressAddress, form: Form) {
  if (!form.addressee) throw new Failure(361)
  if (form.addressee.length > 30) throw new Failure(362)
  if (!form.tel) throw new Failure(365)
  // Either eleven digits, or a landline with an area code from 0 and an optional hyphen.
  if (!/^\d{11}$|^0\d{2,3}-?\d{7,8}$/.test(form.tel)) throw new Failure(366)
  if (!woxGetCityData(form.state)[form.city ?? '']) throw new Failure(368)
  if (!form.address) throw new Failure(363)
  if (form.address.length > 100) throw new Failure(364)
  const { addressee, tel, state = 0, city = 0, region = 0, address: detail, association } = form
  // Choosing this address takes the mark from all the others. Unmarking the current default is
  // refused with 371, since the list would be left without one.
  if (form.is_default === '1') for (const other of book) other.is_default = 0
  else if (address.is_default) throw new Failure(371)
  // The first address of a list becomes the default whatever the form says.
  const is_default = book.length ? Number(form.is_default) : 1
  Object.assign(address, { addressee, tel, state, city, region, address: detail, association, is_default })
  return { address_id: address.id }
}

const addresses: Routes = {
  'GET express-address.html': ({ user }) => addressesOf(user),

  'POST express-address-add.html': ({ form, user }) => {
    const book = addressesOf(user)
    const address = { id: lastAddress + 1, is_default: 0 } as ExpressAddress
    const answer = write(book, address, form)
    // The counter moves and the address joins the list only after write has accepted the form, so
    // a refused one uses up no id.
    lastAddress++
    book.push(address)
    return answer
  },

  'POST express-address-edit.html': ({ form, user }) => {
    const book = addressesOf(user)
    return write(book, find(book, form.address_id), form)
  },

  'POST express-address-default.html': ({ form, user }) => {
    const book = addressesOf(user)
    const address = find(book, form.address)
    if (address.is_default) throw new Failure(372)
    for (const other of book) other.is_default = other === address ? 1 : 0
  },

  'POST express-address-delete.html': ({ form, user }) => {
    const book = addressesOf(user)
    const address = find(book, form.address)
    // The default has to be moved to another address before it can be deleted, so the last one
    // left stays.
    if (address.is_default) throw new Failure(360)
    book.splice(book.indexOf(address), 1)
  },
}

export default { routes: { ...payPassword, ...profile, ...addresses } } satisfies Feature
