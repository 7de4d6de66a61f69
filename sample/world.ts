/**
 * The cast of the sample association: every feature's sample data draws on these records, so that a
 * name, a ring or a loft means the same thing on every screen. Everybody and everything is invented.
 */

const STARTED = Math.floor(Date.now() / 1000)
const DAY = 86400

/** Unix seconds, counted from the start of the server; parts of days are fine. */
export function daysFromNow(days: number): number {
  // Counted from the fixed `STARTED` and not from the moment of the call, so equal arguments give
  // equal times for as long as the server runs. Rounding keeps whole seconds: 0.6 days are 51840.
  return STARTED + Math.round(days * DAY)
}

/** Unix seconds of a moment, as in `timeOf('2026-10-18 07:30')`, in this machine's time zone. */
export function timeOf(moment: string): number {
  // A moment without a clock part means midnight. The time is put in even then, because
  // `Date.parse` reads a date alone as UTC but a date with a time as local.
  const [date, clock = '00:00'] = moment.split(' ')
  return Date.parse(`${date}T${clock}:00`) / 1000
}

/** The last 07:30, the hour of release, before so many days from now. */
export function morning(days: number): number {
  // Going back seven and a half hours turns the release into the start of the day. At 06:00 this
  // lands on 22:30 of the day before, so yesterday's release is meant; at 09:00 it lands on 01:30
  // of the same day.
  const sinceRelease = new Date((daysFromNow(days) - 7.5 * 3600) * 1000)
  // `setHours` works in local time and returns milliseconds, hence the division.
  return sinceRelease.setHours(7, 30, 0, 0) / 1000
}

/** The path of a sample picture on the image server; banners, covers and emblems carry a text. */
export function picture(kind: string, seed: number | string, title = '', subtitle = ''): string {
  // An empty title or subtitle stays an empty string here and is filtered out below. Encoding
  // keeps a "&" or "?" in a text from breaking the query.
  const texts = [title && `t=${encodeURIComponent(title)}`, subtitle && `s=${encodeURIComponent(subtitle)}`]
  const query = texts.filter(Boolean).join('&')
  // Without texts there is no question mark either: `picture('loft', 3)` gives "/loft/3.svg".
  return `/${kind}/${seed}.svg${query && `?${query}`}`
}

/** East and north, in degrees. */
export type Position = [longitude: number, latitude: number]

/**
 * The great-circle distance by the haversine formula. Both positions have the longitude first, as
 * in `Position`; swapped values would still give a number, only a wrong one.
 */
export function distanceKm([fromEast, fromNorth]: Position, [toEast, toNorth]: Position): number {
  const radians = Math.PI / 180
  const north = Math.sin(((toNorth - fromNorth) * radians) / 2) ** 2
  const east = Math.sin(((toEast - fromEast) * radians) / 2) ** 2
  // The same difference in longitude spans less ground further from the equator, which the two
  // cosines take into account.
  const arc = north + Math.cos(fromNorth * radians) * Math.cos(toNorth * radians) * east
  // Kilometres with at most three decimals, that is, rounded to the metre.
  return Math.round(2 * 6371.004 * Math.asin(Math.sqrt(arc)) * 1000) / 1000
}

/**
 * Returns the first match and throws when there is none. The tables below refer to each other by
 * name, so a misspelt name stops the server while this module loads instead of leaving a gap on
 * some screen.
 */
const find = <T>(records: T[], matches: (record: T) => boolean, what: string): T => {
  const record = records.find(matches)
  if (!record) throw new Error(`The sample world has no ${what}`)
  return record
}

// ---------------------------------------------------------------- associations

export interface Association {
  /** Six digits; the first two are the middle part of the rings that it issues. */
  number: string
  /**
   * The first two digits of `number`; loft numbers of the members begin with it too.
   */
  ringCode: string
  name: string
  province: string
  /** The first two digits of the identity numbers of the province. */
  regionCode: string
  address: string
  phone: string
  members: number
  /**
   * Derived from the members and the place in the table, not written in a row.
   */
  followers: number
  emblem: string
  cover: string
}

/**
 * A row has only what can't be derived; numbers, phones and pictures are added when the table is
 * mapped.
 */
type AssociationRow = [
  ringCode: string,
  name: string,
  province: string,
  regionCode: string,
  address: string,
  members: number,
]

/**
 * Phones, follower counts and picture seeds follow from the position, so add new rows at the end
 * to keep the others as they are. Each association also needs a person from its province, or
 * `seatOf` throws.
 */
const ASSOCIATION_ROWS: AssociationRow[] = [
  ['01', '北京市信鸽协会', '北京市', '11', '北京市朝阳区北苑路样例大厦6层', 8620],
  ['02', '天津市信鸽协会', '天津市', '12', '天津市南开区水上公园路样例楼2层', 5310],
  ['03', '河北省信鸽协会', '河北省', '13', '河北省石家庄市裕华区体育南大街样例楼', 12840],
  ['04', '山西省信鸽协会', '山西省', '14', '山西省太原市小店区体育路样例楼', 6270],
  ['05', '内蒙古自治区信鸽协会', '内蒙古自治区', '15', '内蒙古呼和浩特市新城区样例楼', 3980],
  ['06', '辽宁省信鸽协会', '辽宁省', '21', '辽宁省沈阳市沈河区青年大街样例楼', 9150],
  ['09', '上海市信鸽协会', '上海市', '31', '上海市徐汇区龙吴路样例楼3层', 10460],
  ['10', '江苏省信鸽协会', '江苏省', '32', '江苏省南京市建邺区样例楼5层', 13920],
  ['11', '浙江省信鸽协会', '浙江省', '33', '浙江省杭州市西湖区样例楼4层', 8890],
  ['12', '安徽省信鸽协会', '安徽省', '34', '安徽省合肥市包河区样例楼', 7340],
  ['15', '山东省信鸽协会', '山东省', '37', '山东省济南市历下区样例楼8层', 15270],
  ['16', '河南省信鸽协会', '河南省', '41', '河南省郑州市金水区样例楼', 11680],
  ['17', '湖北省信鸽协会', '湖北省', '42', '湖北省武汉市洪山区样例楼', 6930],
  ['19', '广东省信鸽协会', '广东省', '44', '广东省广州市天河区样例楼12层', 9740],
  ['22', '四川省信鸽协会', '四川省', '51', '四川省成都市武侯区样例楼', 8050],
  ['26', '陕西省信鸽协会', '陕西省', '61', '陕西省西安市雁塔区样例楼', 5620],
]

/**
 * The first row becomes number 010000 with the phone 4000001001 and 19826 followers. Association
 * phones count from 1001, those of lofts from 2001 and those of clubs from 3001, which keeps them
 * apart.
 */
export const associations: Association[] = ASSOCIATION_ROWS.map(
  ([ringCode, name, province, regionCode, address, members], index) => ({
    number: `${ringCode}0000`,
    ringCode,
    name,
    province,
    regionCode,
    address,
    phone: `400000${String(1001 + index)}`,
    members,
    followers: Math.round(members * 2.3) + index * 17,
    emblem: picture('assoc', index, name),
    cover: picture('race', index * 3),
  }),
)

/**
 * Expects the full name as in the table, such as "北京市". There is one association per province;
 * with two, the first would be taken.
 */
export function associationOf(province: string): Association {
  return find(associations, (association) => association.province === province, `association of ${province}`)
}

// ---------------------------------------------------------------- people

export interface Person {
  /**
   * The key by which managers, pigeon owners and sellers refer to a person; a string, though it
   * has only digits.
   */
  account: string
  name: string
  nickname: string
  gender: 'm' | 'f'
  /** Year, month and day joined by "-". */
  birthday: string
  phone: string
  /**
   * Eighteen signs: region, birthday, a three-digit order number and the check digit, which may be
   * "X".
   */
  identityNumber: string
  province: string
  city: string
  district: string
  address: string
  position: Position
  /** The number of the owner's own loft, at most eight signs. */
  loftNumber: string
  loftName: string
  /** Number of the association that the person belongs to. */
  association: string
  portrait: string
}

/** The check digit of GB 11643 for the first seventeen digits. */
export function checkDigit(digits: string): string {
  // One weight for each of the seventeen digits, so the argument must not be shorter: an absent
  // digit would turn the sum into NaN.
  const weights = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]
  const sum = weights.reduce((total, weight, index) => total + weight * Number(digits[index]), 0)
  // The remainder picks the sign. For 11000019840516001 the sum is 174, which leaves 9, and place
  // 9 holds "3". The "X" stands for a remainder of 2.
  return '10X98765432'[sum % 11]!
}

/**
 * Names in the first column have to be unique, because the other tables point to people by name.
 */
type PersonRow = [
  name: string,
  nickname: string,
  gender: 'm' | 'f',
  birthday: string,
  province: string,
  city: string,
  district: string,
  loftName: string,
  position: Position,
]

/** The first one holds no office: an ordinary fancier. */
const PERSON_ROWS: PersonRow[] = [
  ['林远翔', '远翔', 'm', '1984-05-16', '北京市', '北京市', '昌平区', '远翔鸽舍', [116.2312, 40.2207]],
  ['苏晴岚', '晴空万里', 'f', '1991-09-03', '北京市', '北京市', '通州区', '晴岚鸽苑', [116.6571, 39.9098]],
  ['赵守田', '老赵爱鸽', 'm', '1958-02-21', '北京市', '北京市', '大兴区', '守田老鸽舍', [116.3417, 39.7269]],
  ['韩津生', '海河飞羽', 'm', '1972-11-08', '天津市', '天津市', '武清区', '津生赛鸽', [117.0444, 39.3842]],
  ['柳依宁', '依宁', 'f', '1988-04-27', '天津市', '天津市', '西青区', '依宁鸽舍', [117.0089, 39.1413]],
  ['耿长路', '长路漫漫', 'm', '1969-07-14', '河北省', '石家庄市', '正定县', '长路鸽业', [114.5709, 38.1464]],
  ['秦小满', '小满', 'f', '1995-05-21', '河北省', '衡水市', '桃城区', '小满家鸽舍', [115.6754, 37.7351]],
  ['郭山岳', '太行雄鹰', 'm', '1979-12-02', '山西省', '太原市', '小店区', '山岳鸽舍', [112.5656, 37.7364]],
  [
    '白音和',
    '草原来信',
    'm',
    '1986-08-19',
    '内蒙古自治区',
    '呼和浩特市',
    '赛罕区',
    '草原信使',
    [111.7017, 40.7919],
  ],
  ['佟北川', '北川', 'm', '1963-03-30', '辽宁省', '沈阳市', '苏家屯区', '北川竞翔', [123.3442, 41.6648]],
  ['沈亦舟', '一叶轻舟', 'm', '1993-10-11', '上海市', '上海市', '嘉定区', '轻舟鸽舍', [121.2655, 31.3756]],
  ['顾婉清', '清风徐来', 'f', '1977-06-06', '上海市', '上海市', '奉贤区', '清风鸽苑', [121.4741, 30.9179]],
  ['陆云帆', '云帆', 'm', '1982-01-25', '江苏省', '徐州市', '铜山区', '云帆赛鸽', [117.1694, 34.1807]],
  ['吴春江', '春江水暖', 'm', '1966-09-17', '江苏省', '南通市', '通州区', '春江鸽舍', [121.0731, 32.0643]],
  ['钱若溪', '若溪', 'f', '1990-12-12', '浙江省', '杭州市', '萧山区', '若溪鸽舍', [120.2642, 30.1854]],
  ['方淮安', '淮上人家', 'm', '1974-04-04', '安徽省', '阜阳市', '颍州区', '淮上人家', [115.8069, 32.8834]],
  ['孔令泽', '泽润千里', 'm', '1987-07-23', '山东省', '潍坊市', '寒亭区', '泽润鸽业', [119.2198, 36.7755]],
  ['宋海棠', '海棠依旧', 'f', '1970-03-08', '山东省', '济南市', '历城区', '海棠鸽苑', [117.0653, 36.6803]],
  ['程嵩', '中原快翼', 'm', '1981-10-29', '河南省', '郑州市', '中牟县', '快翼鸽舍', [113.9762, 34.7189]],
  ['段守诚', '守诚', 'm', '1956-11-15', '河南省', '安阳市', '文峰区', '守诚老鸽舍', [114.3571, 36.0907]],
  ['熊楚天', '楚天阔', 'm', '1992-02-18', '湖北省', '武汉市', '黄陂区', '楚天鸽舍', [114.3757, 30.8823]],
  ['梁颂南', '南粤追风', 'm', '1978-08-08', '广东省', '佛山市', '南海区', '颂南鸽舍', [113.1434, 23.0288]],
  ['蒋蓉蓉', '蓉城小蒋', 'f', '1985-01-09', '四川省', '成都市', '双流区', '蓉蓉家赛鸽', [103.9236, 30.5744]],
  ['雷鸣皋', '秦川鹤鸣', 'm', '1971-05-31', '陕西省', '西安市', '长安区', '鹤鸣鸽舍', [108.9071, 34.1587]],
]

/**
 * Accounts, phones, addresses and loft numbers are counted from the position in the table, so a
 * row put in the middle changes everybody after it. The associations have to exist before this
 * runs.
 */
export const people: Person[] = PERSON_ROWS.map(
  ([name, nickname, gender, birthday, province, city, district, loftName, position], index) => {
    // Ring code and region code come from the association of the province, so they can't
    // contradict each other. A province without an association throws here.
    const { number, ringCode, regionCode } = associationOf(province)
    // Odd for men and even for women, as identity numbers require: a man in the first row gets
    // 001, a woman in the second 004. Three digits are needed for the number to have its full
    // length.
    const order = String(index * 2 + (gender === 'm' ? 1 : 2)).padStart(3, '0')
    // No identity number is issued for a whole province: the region 0000 keeps these ones invented.
    const digits = `${regionCode}0000${birthday.replaceAll('-', '')}${order}`
    const born = Number(birthday.slice(0, 4))
    // Three age groups for the portrait: 0 for those born from 1986 on, 1 for 1968 to 1985, 2 for
    // those born earlier.
    const generation = born > 1985 ? 0 : born > 1967 ? 1 : 2
    // The portrait seed keeps six places per person, for three age groups and two sexes, so no two
    // people share a seed: a man born in 1984 in the first row gets 2. The address leaves out the
    // province where it has the same name as the city. Loft numbers are the ring code and a
    // four-digit count, 011208 for the first person.
    return {
      account: String(10026001 + index),
      name,
      nickname,
      gender,
      birthday,
      phone: `1380000${String(1001 + index * 37)}`,
      identityNumber: digits + checkDigit(digits),
      province,
      city,
      district,
      address: `${province === city ? '' : province}${city}${district}样例路${12 + index * 3}号`,
      position,
      loftNumber: `${ringCode}${String(1208 + index * 61)}`,
      loftName,
      association: number,
      portrait: picture('person', index * 6 + generation * 2 + (gender === 'm' ? 0 : 1)),
    }
  },
)

/**
 * Throws for an unknown account, so it suits accounts taken from these records; input from a
 * request would need a check beforehand.
 */
export function personOf(account: string): Person {
  return find(people, (person) => person.account === account, `account ${account}`)
}

/**
 * Turns the names used in the tables into accounts while the records are built.
 */
function accountOf(name: string): string {
  return find(people, (person) => person.name === name, `person ${name}`).account
}

// ---------------------------------------------------------------- one-loft race lofts and clubs

export interface RaceUnit {
  /**
   * Starts with "gp" for lofts and "jlb" for clubs, so the two kinds can't collide where a race
   * refers to its organiser.
   */
  key: string
  name: string
  province: string
  city: string
  address: string
  phone: string
  position: Position
  /** Account of the manager. */
  manager: string
  founded: number
  /**
   * Computed from the size of the unit: three per bird of capacity for lofts, nine per member for
   * clubs, plus a little for the position.
   */
  followers: number
  introduction: string
  logo: string
  cover: string
}

export interface Loft extends RaceUnit {
  /** Birds that it takes in a season. */
  capacity: number
  /** One to five stars. */
  stars: number
}

/**
 * The manager is given by name here and becomes an account when the row is mapped.
 */
type LoftRow = [
  name: string,
  province: string,
  city: string,
  position: Position,
  manager: string,
  founded: number,
  capacity: number,
  stars: number,
]

/**
 * The manager has to live in the province of the loft, which the cast test checks. Names begin
 * with two characters for the province, which the logo cuts off.
 */
const LOFT_ROWS: LoftRow[] = [
  ['北京云栖赛鸽公棚', '北京市', '北京市', [116.6531, 40.1302], '赵守田', 2011, 6000, 5],
  ['天津渤海晨曦公棚', '天津市', '天津市', [117.3081, 39.7173], '韩津生', 2014, 5000, 4],
  ['河北燕赵长风公棚', '河北省', '衡水市', [115.5793, 37.5511], '耿长路', 2009, 8000, 5],
  ['山西太行云路公棚', '山西省', '太原市', [112.3578, 37.6072], '郭山岳', 2016, 4000, 4],
  ['辽宁辽河归翼公棚', '辽宁省', '沈阳市', [122.8312, 41.9981], '佟北川', 2013, 4500, 4],
  ['江苏运河白帆公棚', '江苏省', '徐州市', [117.4587, 34.3301], '陆云帆', 2010, 7000, 5],
  ['安徽淮上春风公棚', '安徽省', '阜阳市', [115.6281, 33.0702], '方淮安', 2018, 3500, 3],
  ['山东岱岳星驰公棚', '山东省', '潍坊市', [118.8274, 36.6849], '孔令泽', 2012, 7500, 5],
  ['河南嵩阳追日公棚', '河南省', '郑州市', [113.6504, 34.8571], '程嵩', 2015, 5500, 4],
  ['广东珠江鸣霄公棚', '广东省', '佛山市', [112.8926, 23.1558], '梁颂南', 2017, 4000, 4],
  ['四川锦江流云公棚', '四川省', '成都市', [104.2517, 30.8245], '蒋蓉蓉', 2019, 3800, 3],
  ['陕西渭水长空公棚', '陕西省', '西安市', [109.2138, 34.3722], '雷鸣皋', 2014, 4200, 4],
]

/**
 * The first row becomes gp101 with the phone 4000002001 and 18000 followers. `slice(2, 6)` takes
 * the four characters after the province for the logo, "云栖赛鸽" in that row.
 */
export const lofts: Loft[] = LOFT_ROWS.map(
  ([name, province, city, position, manager, founded, capacity, stars], index) => ({
    key: `gp${String(101 + index)}`,
    name,
    province,
    city,
    address: `${province === city ? '' : province}${city}样例镇赛鸽路${index + 1}号`,
    phone: `400000${String(2001 + index)}`,
    position,
    manager: accountOf(manager),
    founded,
    followers: capacity * 3 + index * 211,
    introduction: `${name}建于${founded}年，鸽舍通风采光良好，每季收鸽${capacity}羽。统一饲喂、统一训放，集鸽、放飞、归巢全程公开。`,
    logo: picture('seller', index, name.slice(2, 6)),
    cover: picture('loft', index),
    capacity,
    stars,
  }),
)

export interface Club extends RaceUnit {
  /**
   * Also the basis for the follower count and part of the introduction text.
   */
  members: number
}

type ClubRow = [
  name: string,
  province: string,
  city: string,
  position: Position,
  manager: string,
  founded: number,
  members: number,
]

/**
 * The rules of the loft table hold here too: a manager from the same province, and a name with the
 * province in its first two characters.
 */
const CLUB_ROWS: ClubRow[] = [
  ['北京晨飞赛鸽俱乐部', '北京市', '北京市', [116.4402, 40.0411], '苏晴岚', 2012, 326],
  ['天津海河竞翔俱乐部', '天津市', '天津市', [117.1903, 39.1256], '柳依宁', 2015, 214],
  ['河北滹沱千里俱乐部', '河北省', '石家庄市', [114.5149, 38.0428], '秦小满', 2017, 268],
  ['上海浦江白鸽俱乐部', '上海市', '上海市', [121.3762, 31.1109], '沈亦舟', 2010, 402],
  ['江苏江海联翔俱乐部', '江苏省', '南通市', [120.8943, 31.9802], '吴春江', 2013, 287],
  ['浙江钱塘潮声俱乐部', '浙江省', '杭州市', [120.2101, 30.2458], '钱若溪', 2018, 176],
  ['山东齐鲁飞虹俱乐部', '山东省', '济南市', [117.1201, 36.6513], '宋海棠', 2011, 358],
  ['河南洹水老友俱乐部', '河南省', '安阳市', [114.3925, 36.0976], '段守诚', 2009, 193],
]

/**
 * The first row becomes jlb201 with 2934 followers. Logo seeds start at 20, beyond those that the
 * lofts use, so a club doesn't get the seed of a loft.
 */
export const clubs: Club[] = CLUB_ROWS.map(
  ([name, province, city, position, manager, founded, members], index) => ({
    key: `jlb${String(201 + index)}`,
    name,
    province,
    city,
    address: `${province === city ? '' : province}${city}样例街${index * 8 + 6}号`,
    phone: `400000${String(3001 + index)}`,
    position,
    manager: accountOf(manager),
    founded,
    followers: members * 9 + index * 13,
    introduction: `${name}成立于${founded}年，现有会员${members}人，每年举办春秋两季特比环赛和幼鸽赛，以鸽会友，公平竞翔。`,
    logo: picture('seller', index + 20, name.slice(2, 6)),
    cover: picture('race', index * 3 + 31),
    members,
  }),
)

// ---------------------------------------------------------------- pigeons

export interface Pigeon {
  /** Ring text of the national ring: year, association code and serial. */
  ring: string
  name: string
  /** Codes of the pigeon tables: 1 hen, 2 cock. */
  sex: 1 | 2
  /** 1 yellow, 2 pearl, 3 bull eye. */
  eye: 1 | 2 | 3
  /** 1 to 15; 16 is another colour, then named by `plumage` alone. */
  feather: number
  /**
   * One of the `PLUMAGES`; `feather` is its code.
   */
  plumage: string
  bloodline: string
  /** Account of the owner. */
  owner: string
  /**
   * Shares its seed with `wingPicture`, so that bird and wing are drawn in the same plumage.
   */
  picture: string
  eyePicture: string
  wingPicture: string
}

/**
 * The order is the code: a plumage's place counted from 1 becomes `feather`, so "灰" is 7 and "白"
 * is 16. Moving an entry would change the code of every bird after it.
 */
const PLUMAGES = [
  '雨点',
  '雨白条',
  '深雨点',
  '花雨点',
  '花',
  '黑',
  '灰',
  '灰白条',
  '灰花',
  '绛',
  '绛雨点',
  '绛白条',
  '红轮',
  '红楞',
  '花绛',
  '白',
]

/**
 * The serial is a plain number and gets its leading zeros later. The ring's association code is
 * missing, because it follows from the owner.
 */
type PigeonRow = [
  owner: string,
  year: number,
  serial: number,
  name: string,
  sex: '雄' | '雌',
  plumage: string,
  eye: 1 | 2 | 3,
  bloodline: string,
]

/**
 * Picture seeds depend on the position, so new birds belong at the end if the others are to keep
 * their pictures. Year, association and serial together have to be unique, as the ring is the key
 * of a bird.
 */
const PIGEON_ROWS: PigeonRow[] = [
  ['林远翔', 2026, 12356, '云中君', '雄', '灰', 1, '“长风”直孙，中距离速度系'],
  ['林远翔', 2026, 12357, '小满月', '雌', '雨点', 2, '“长风”×“银河”'],
  ['林远翔', 2025, 8812, '北辰', '雄', '深雨点', 1, '“北斗”直子'],
  ['林远翔', 2024, 30571, '银河', '雌', '灰白条', 2, '老国血回血，耐力系'],
  ['林远翔', 2022, 6002, '长风', '雄', '灰', 1, '远翔鸽舍基础种鸽'],
  ['苏晴岚', 2026, 45210, '晴雪', '雌', '白', 3, '“雪山”近亲系'],
  ['苏晴岚', 2026, 45211, '追云', '雄', '灰花', 1, '“雪山”×“闪电”'],
  ['苏晴岚', 2025, 20968, '小旋风', '雄', '雨点', 1, '“闪电”直子，幼鸽赛型'],
  ['赵守田', 2026, 70018, '老黑二代', '雄', '黑', 1, '“老黑”直子，超远程系'],
  ['赵守田', 2023, 15519, '老黑', '雄', '黑', 2, '本地超远程老系'],
  ['赵守田', 2025, 60327, '红绸', '雌', '绛', 1, '“红缨”直女'],
  ['韩津生', 2026, 8801, '海河之星', '雄', '雨点', 1, '“海王”直孙'],
  ['韩津生', 2026, 8802, '浪花', '雌', '雨白条', 2, '“海王”×“白浪”'],
  ['韩津生', 2024, 3390, '海王', '雄', '深雨点', 1, '公棚决赛冠军系'],
  ['柳依宁', 2026, 19120, '依依', '雌', '灰', 2, '“海王”外血作出'],
  ['柳依宁', 2025, 11764, '津门虎', '雄', '绛雨点', 1, '“红缨”×“津门雨”'],
  ['耿长路', 2026, 52001, '长路一号', '雄', '灰', 1, '“铁翼”直子'],
  ['耿长路', 2026, 52002, '长路二号', '雄', '雨点', 1, '“铁翼”同窝'],
  ['耿长路', 2025, 41873, '燕南飞', '雌', '花雨点', 2, '“铁翼”×“花姑”'],
  ['耿长路', 2021, 2206, '铁翼', '雄', '雨点', 1, '长路鸽业当家种鸽'],
  ['秦小满', 2026, 63355, '麦浪', '雄', '红轮', 1, '“赤兔”直子'],
  ['秦小满', 2026, 63356, '穗穗', '雌', '灰', 2, '“赤兔”×“铁翼”直女'],
  ['郭山岳', 2026, 30109, '雁门关', '雄', '深雨点', 1, '“太行”直孙，山地耐翔'],
  ['郭山岳', 2025, 28450, '晋阳秋', '雌', '雨点', 2, '“太行”近亲女'],
  ['白音和', 2026, 9016, '苍狼', '雄', '灰', 1, '草原快速系'],
  ['白音和', 2026, 9017, '云朵', '雌', '白', 3, '“雪山”直女'],
  ['佟北川', 2026, 21988, '辽东风', '雄', '雨点', 1, '“寒江”直子'],
  ['佟北川', 2024, 10253, '寒江', '雄', '灰', 2, '东北严寒赛线选育'],
  ['佟北川', 2025, 17740, '雪里红', '雌', '绛白条', 1, '“寒江”×“红绫”'],
  ['沈亦舟', 2026, 80231, '轻舟', '雄', '灰白条', 1, '“浦江”直孙'],
  ['沈亦舟', 2026, 80232, '万重山', '雄', '雨点', 1, '“浦江”×“长风”直女'],
  ['顾婉清', 2026, 77410, '清欢', '雌', '灰花', 2, '“浦江”近亲女'],
  ['顾婉清', 2025, 50066, '晚枫', '雌', '红楞', 1, '“赤霞”直女'],
  ['陆云帆', 2026, 33018, '沧海', '雄', '雨点', 1, '“白帆”直子，三关赛型'],
  ['陆云帆', 2026, 33019, '云帆女王', '雌', '灰', 2, '“白帆”×“九州”'],
  ['陆云帆', 2023, 12075, '白帆', '雄', '雨白条', 1, '三关鸽王系'],
  ['吴春江', 2026, 41552, '江海潮', '雄', '灰', 1, '“潮头”直孙'],
  ['吴春江', 2025, 36109, '春水', '雌', '雨点', 2, '“潮头”×“白帆”'],
  ['钱若溪', 2026, 26007, '钱塘月', '雌', '花', 3, '“弄潮儿”直女'],
  ['钱若溪', 2025, 22418, '弄潮儿', '雄', '雨点', 1, '丘陵短途速度系'],
  ['方淮安', 2026, 18833, '淮上客', '雄', '绛雨点', 1, '“颍水”直子'],
  ['方淮安', 2024, 9471, '颍水', '雌', '灰', 2, '平原中距离系'],
  ['孔令泽', 2026, 90126, '岱宗', '雄', '雨点', 1, '“泰岳”直子'],
  ['孔令泽', 2026, 90127, '东风破', '雄', '深雨点', 1, '“泰岳”×“铁翼”直女'],
  ['孔令泽', 2025, 71204, '鸢都公主', '雌', '灰', 2, '“泰岳”近亲女'],
  ['孔令泽', 2022, 8090, '泰岳', '雄', '灰', 1, '泽润鸽业核心种鸽'],
  ['宋海棠', 2026, 66720, '海棠红', '雌', '花绛', 1, '“胭脂”直女'],
  ['宋海棠', 2025, 58311, '历下风', '雄', '雨点', 1, '“泰岳”直孙'],
  ['程嵩', 2026, 48090, '中原一号', '雄', '灰', 1, '“追日”直子'],
  ['程嵩', 2026, 48091, '少室', '雄', '雨点', 2, '“追日”×“白帆”直女'],
  ['段守诚', 2026, 37702, '殷墟', '雄', '黑', 1, '老国血长距离系'],
  ['段守诚', 2024, 14408, '洹水谣', '雌', '雨点', 2, '老国血长距离系'],
  ['熊楚天', 2026, 15096, '楚歌', '雄', '灰', 1, '“江汉”直孙'],
  ['熊楚天', 2025, 12630, '黄鹤', '雌', '红轮', 1, '“江汉”×“赤霞”'],
  ['梁颂南', 2026, 29318, '南国风', '雄', '雨点', 1, '“岭南”直子，耐热系'],
  ['梁颂南', 2026, 29319, '木棉', '雌', '绛', 1, '“岭南”×“胭脂”'],
  ['蒋蓉蓉', 2026, 34005, '蓉城快递', '雄', '灰', 1, '盆地山线速度系'],
  ['蒋蓉蓉', 2025, 30882, '芙蓉', '雌', '灰白条', 2, '“锦江”直女'],
  ['雷鸣皋', 2026, 16611, '秦川', '雄', '深雨点', 1, '“渭水”直子'],
  ['雷鸣皋', 2025, 13027, '雁塔', '雄', '雨点', 1, '“渭水”×“太行”直女'],
]

export const pigeons: Pigeon[] = PIGEON_ROWS.map(
  ([ownerName, year, serial, name, sex, plumage, eye, bloodline], index) => {
    // Throws when the owner's name isn't among the people.
    const owner = accountOf(ownerName)
    // A plumage that isn't in the list would give 0, which is no valid code; the cast test looks
    // for that.
    const feather = PLUMAGES.indexOf(plumage) + 1
    // The drawings take eye and plumage from the seed.
    const eyeSeed = index * 3 + (eye % 3)
    // Packs both traits into one number: the remainder by 16 is the plumage, with 0 for code 16,
    // and the quotient's remainder by 3 is the eye, with 0 for bull eye. The first bird has eye 1
    // and feather 7, so its eye seed is 1 and its coat 23.
    const coat = eyeSeed * 16 + (feather % 16)
    // The ring takes the first two digits of the owner's association and a serial of seven digits,
    // as in 2026-01-0012356. Sex becomes the code of the pigeon tables.
    return {
      ring: `${year}-${personOf(owner).association.slice(0, 2)}-${String(serial).padStart(7, '0')}`,
      name,
      sex: sex === '雌' ? 1 : 2,
      eye,
      feather,
      plumage,
      bloodline,
      owner,
      picture: picture('pigeon', coat),
      eyePicture: picture('eye', eyeSeed),
      wingPicture: picture('wing', coat),
    }
  },
)

/**
 * Gives undefined for an unknown ring, unlike `personOf`, so the caller decides what a miss means.
 * The ring has to match in full, with dashes and leading zeros.
 */
export function pigeonOf(ring: string): Pigeon | undefined {
  return pigeons.find((pigeon) => pigeon.ring === ring)
}

/**
 * A new array in the order of the table, empty when nobody by that account owns a bird here.
 */
export function pigeonsOf(account: string): Pigeon[] {
  return pigeons.filter((pigeon) => pigeon.owner === account)
}

// ---------------------------------------------------------------- races

export const releasePlaces: Record<string, Position> = {
  内蒙古二连浩特: [111.9775, 43.6526],
  内蒙古集宁: [113.1162, 41.0342],
  内蒙古锡林浩特: [116.0861, 43.9334],
  河北张北: [114.7202, 41.1585],
  河北邯郸: [114.4905, 36.6123],
  山西大同: [113.3001, 40.0768],
  河南安阳: [114.3924, 36.0976],
  河南商丘: [115.6506, 34.4371],
  河南信阳: [114.0913, 32.1469],
  湖北孝感: [113.9169, 30.9245],
  湖南岳阳: [113.1289, 29.3571],
  湖南郴州: [113.0147, 25.7706],
  江西赣州: [114.9336, 25.8311],
  安徽宿州: [116.9641, 33.6464],
  山东临沂: [118.3564, 35.1047],
  辽宁锦州: [121.1268, 41.0951],
  吉林四平: [124.3504, 43.1664],
  陕西榆林: [109.7341, 38.2852],
  宁夏银川: [106.2309, 38.4872],
  甘肃天水: [105.7249, 34.5809],
  四川广元: [105.8434, 32.4355],
}

/** 1 sign-up open, 2 racing, 3 ended, 4 live. */
export type RaceStatus = 1 | 2 | 3 | 4

/**
 * Times, status and distance are worked out from a short row when the module loads.
 */
export interface Race {
  key: string
  name: string
  /** 1 association, 2 loft, 3 club. */
  category: 1 | 2 | 3
  /** Number of the association, key of the loft or of the club. */
  organiser: string
  organiserName: string
  /**
   * Set once from the time at which the server started; it doesn't move on while the server runs.
   */
  status: RaceStatus
  /** Unix seconds; the birds are released at `start`. */
  start: number
  /**
   * Two days after the release, for every race.
   */
  end: number
  /**
   * Sign-up runs from 200 to 60 days before the release.
   */
  signupStart: number
  signupEnd: number
  releasePlace: string
  releasePosition: Position
  /** From the release place to the organiser, in km. */
  distance: number
  /** Entry fee per bird in yuan. */
  fee: number
  /** Prize money in ten thousands of yuan. */
  prize: number
  entries: number
  cover: string
}

/**
 * The organiser is given by name, whichever of the three kinds it is, and the place has to be a
 * key of `releasePlaces`.
 */
type RaceRow = [
  name: string,
  organiser: string,
  /** A date of the past season, or days from now. */
  start: string | number,
  releasePlace: string,
  fee: number,
  prize: number,
  entries: number,
]

/**
 * A start of 0 means the latest 07:30, so those races are under way whenever the server starts.
 * Larger numbers are for races that still take entries: keep them well between 60 and 200 days, or
 * the status would say open while the sign-up period is over or hasn't begun. Fixed dates count as
 * ended two days after their release.
 */
const RACE_ROWS: RaceRow[] = [
  ['珠江杯三关鸽王赛决赛', '广东珠江鸣霄公棚', 0, '湖南郴州', 1200, 320, 1846],
  ['粤港湾特比环赛', '广东省信鸽协会', 0, '江西赣州', 300, 60, 2310],
  ['锦江杯预赛', '四川锦江流云公棚', 0, '四川广元', 1000, 180, 2075],
  ['浦江会员联翔赛', '上海浦江白鸽俱乐部', 0, '安徽宿州', 200, 24, 1260],
  ['云栖杯千万元大奖赛', '北京云栖赛鸽公棚', 118, '河南安阳', 1800, 1000, 3260],
  ['燕赵长风双关赛', '河北燕赵长风公棚', 126, '内蒙古集宁', 1500, 860, 4120],
  ['运河白帆三关鸽王赛', '江苏运河白帆公棚', 109, '湖北孝感', 1300, 720, 3585],
  ['岱岳星驰冠军争霸赛', '山东岱岳星驰公棚', 131, '辽宁锦州', 1600, 900, 3904],
  ['嵩阳追日幼鸽大奖赛', '河南嵩阳追日公棚', 97, '山西大同', 1200, 460, 2218],
  ['海河竞翔特比环赛', '天津海河竞翔俱乐部', 84, '河南商丘', 200, 36, 905],
  ['江海联翔会员大奖赛', '江苏江海联翔俱乐部', 76, '河南商丘', 180, 28, 1134],
  ['全省会员精英赛', '山东省信鸽协会', 92, '内蒙古集宁', 100, 50, 5230],
  ['2026年秋季决赛', '北京云栖赛鸽公棚', '2026-10-25 07:30', '河南安阳', 1800, 960, 4873],
  ['2026年秋季预赛', '北京云栖赛鸽公棚', '2026-10-11 07:40', '河北邯郸', 1800, 120, 5216],
  ['2026年燕赵长风秋季大奖赛', '河北燕赵长风公棚', '2026-10-28 07:20', '辽宁锦州', 1500, 880, 6512],
  ['2026年渤海晨曦决赛', '天津渤海晨曦公棚', '2026-10-22 07:30', '河南商丘', 1300, 520, 3790],
  ['2026年太行云路山线挑战赛', '山西太行云路公棚', '2026-10-18 08:00', '宁夏银川', 1000, 300, 2864],
  ['2026年辽河归翼秋季决赛', '辽宁辽河归翼公棚', '2026-09-26 07:00', '河北张北', 1100, 380, 3127],
  ['2026年运河白帆秋季第三关', '江苏运河白帆公棚', '2026-11-08 07:20', '湖北孝感', 1300, 700, 4405],
  ['2026年淮上春风秋季决赛', '安徽淮上春风公棚', '2026-11-02 07:30', '河北邯郸', 900, 220, 2416],
  ['2026年岱岳星驰秋季决赛', '山东岱岳星驰公棚', '2026-10-30 07:20', '河北张北', 1600, 860, 5688],
  ['2026年渭水长空秋季决赛', '陕西渭水长空公棚', '2026-10-20 08:10', '陕西榆林', 1000, 310, 2950],
  ['2026年京津冀千公里赛', '北京市信鸽协会', '2026-05-16 06:00', '湖北孝感', 150, 80, 6240],
  ['2026年春季特比环赛', '河北省信鸽协会', '2026-04-25 07:00', '河南信阳', 100, 66, 7320],
  ['2026年辽沈幼鸽赛', '辽宁省信鸽协会', '2026-09-12 07:30', '吉林四平', 80, 30, 4185],
  ['2026年沪苏浙联赛第二站', '上海市信鸽协会', '2026-11-14 07:20', '河南商丘', 120, 58, 5860],
  ['2026年晨飞俱乐部秋季赛', '北京晨飞赛鸽俱乐部', '2026-09-27 07:00', '山东临沂', 200, 40, 1278],
  ['2026年滹沱千里秋季赛', '河北滹沱千里俱乐部', '2026-10-06 07:10', '内蒙古二连浩特', 180, 32, 1092],
  ['2026年齐鲁飞虹特比环赛', '山东齐鲁飞虹俱乐部', '2026-10-16 07:20', '湖北孝感', 220, 45, 1467],
  ['2026年洹水老友八百公里赛', '河南洹水老友俱乐部', '2026-05-09 06:20', '内蒙古二连浩特', 160, 26, 684],
]

/** Where an association's distances are measured to: the loft of its first member here. */
function seatOf(association: Association): Position {
  // People are searched in table order, so placing somebody new before the first member of an
  // association moves its seat and changes the distances of its races.
  return find(people, (person) => person.association === association.number, `member of ${association.name}`)
    .position
}

/**
 * What the three kinds have in common, so that a race needn't know which kind it belongs to.
 * `category` has the same codes as in `Race`.
 */
interface Organiser {
  category: 1 | 2 | 3
  key: string
  name: string
  province: string
  position: Position
}

/**
 * Races find their organiser here by name, so a name must not occur twice across the three kinds.
 * It reads people, lofts and clubs and therefore has to stand after them.
 */
export const organisers: Organiser[] = [
  ...associations.map((association) => ({
    category: 1 as const,
    key: association.number,
    name: association.name,
    province: association.province,
    position: seatOf(association),
  })),
  ...lofts.map(({ key, name, province, position }) => ({
    category: 2 as const,
    key,
    name,
    province,
    position,
  })),
  ...clubs.map(({ key, name, province, position }) => ({
    category: 3 as const,
    key,
    name,
    province,
    position,
  })),
]

function raceStatus(start: number, end: number, category: number): RaceStatus {
  // The end is tested first. What passes both tests has been released and isn't over yet.
  if (end < STARTED) return 3
  if (start > STARTED) return 1
  // Only loft races are shown live; a race of an association or a club under way is 2.
  return category === 2 ? 4 : 2
}

export const races: Race[] = RACE_ROWS.map(
  ([name, organiserName, startsAt, releasePlace, fee, prize, entries], index) => {
    // The name itself serves as the text of the error when it isn't found.
    const organiser = find(organisers, (unit) => unit.name === organiserName, organiserName)
    // Numbers are days from now, moved back to the latest 07:30; strings are local moments with a
    // clock time of their own.
    const start = typeof startsAt === 'number' ? morning(startsAt) : timeOf(startsAt)
    const end = start + 2 * DAY
    // A place that isn't in `releasePlaces` gives undefined here, and `distanceKm` then throws
    // while the module loads.
    const releasePosition = releasePlaces[releasePlace]!
    // The first race gets ss2601. Cover seeds run 0, 1, 3, 4, 6, 7 and so on, which leaves out
    // each seed with a remainder of 2 when divided by 3.
    return {
      key: `ss${String(2601 + index)}`,
      name,
      category: organiser.category,
      organiser: organiser.key,
      organiserName,
      status: raceStatus(start, end, organiser.category),
      start,
      end,
      signupStart: start - 200 * DAY,
      signupEnd: start - 60 * DAY,
      releasePlace,
      releasePosition,
      distance: distanceKm(releasePosition, organiser.position),
      fee,
      prize,
      entries,
      // Every third release scene lies at the sea; these places don't.
      cover: picture('race', Math.floor(index / 2) * 3 + (index % 2)),
    }
  },
)

/**
 * Takes the organiser's key, not its name: an association number, or a key that begins with "gp"
 * or "jlb". The result is empty for an organiser without races.
 */
export function racesOf(organiser: string): Race[] {
  return races.filter((race) => race.organiser === organiser)
}

// ---------------------------------------------------------------- sellers and goods

export interface Seller {
  /**
   * Begins with "dp"; `Goods.seller` refers to it.
   */
  key: string
  name: string
  /** Account of the owner. */
  owner: string
  /**
   * Taken from the owner's record, so shop and owner can't be in different provinces.
   */
  province: string
  business: string
  /** Up to five. */
  score: number
  followers: number
  logo: string
  cover: string
}

type SellerRow = [name: string, owner: string, business: string, score: number, followers: number]

/**
 * Goods refer to a shop by its name, so renaming one means changing the goods table as well. The
 * position decides key and pictures.
 */
const SELLER_ROWS: SellerRow[] = [
  ['Vexa协会自营店', '赵守田', '足环、证书与赛事用品', 4.9, 58210],
  ['五谷丰翼鸽粮铺', '耿长路', '赛鸽专用粮', 4.8, 23170],
  ['晴岚鸽具', '苏晴岚', '鸽笼、食槽与饮水器', 4.7, 12640],
  ['康羽保健', '顾婉清', '营养与保健品', 4.8, 18905],
  ['准点赛钟', '沈亦舟', '计时钟与电子环', 4.6, 7320],
  ['泽润名鸽', '孔令泽', '种鸽与赛鸽拍卖', 4.9, 31480],
  ['云帆赛鸽', '陆云帆', '三关鸽王后代', 4.8, 20115],
  ['翰羽书屋', '宋海棠', '赛鸽图书与画册', 4.9, 5460],
  ['南粤鸽舍用品', '梁颂南', '巢盆、消毒与清洁', 4.7, 9030],
  ['老友鸽具行', '段守诚', '放飞笼与手工鸽哨', 4.8, 6785],
]

/**
 * The first shop becomes dp301. Its logo carries the first four characters of the name, and its
 * banner has the whole name with the line of business below.
 */
export const sellers: Seller[] = SELLER_ROWS.map(([name, ownerName, business, score, followers], index) => {
  const owner = accountOf(ownerName)
  return {
    key: `dp${String(301 + index)}`,
    name,
    owner,
    province: personOf(owner).province,
    business,
    score,
    followers,
    logo: picture('seller', index, name.slice(0, 4)),
    cover: picture('banner', index, name, business),
  }
})

/**
 * Throws for an unknown key, as `personOf` does for an account.
 */
export function sellerOf(key: string): Seller {
  return find(sellers, (seller) => seller.key === key, `seller ${key}`)
}

export interface Goods {
  key: string
  name: string
  /**
   * Has to be one of the `ARTICLES`, since the picture is chosen by it.
   */
  category: string
  /** Key of the seller. */
  seller: string
  /** Yuan. */
  price: number
  /**
   * Yuan too; in the table it is never below `price`.
   */
  marketPrice: number
  stock: number
  sold: number
  picture: string
}

/** The articles in the order in which the goods pictures draw them. */
const ARTICLES = [
  '鸽粮',
  '足环',
  '鸽笼',
  '营养品',
  '饮水器',
  '计时钟',
  '图书',
  '食槽',
  '巢盆',
  '保健砂',
  'DNA检测',
  '消毒清洁',
]

/** The words on the article itself: a book's title, else the name without sizes and extras. */
function printed(name: string): string {
  // "《看懂鸽眼》全彩图册" gives "看懂鸽眼", and "赛鸽比赛期高能混合粮 20kg" gives the part before the space. A name
  // without a space is printed whole.
  return /《(.+)》/.exec(name)?.[1] ?? name.split(' ')[0]!
}

type GoodsRow = [
  name: string,
  category: string,
  seller: string,
  price: number,
  marketPrice: number,
  stock: number,
  sold: number,
]

/**
 * Put the size or pack after a space, as `printed` cuts the name at the first one.
 */
const GOODS_ROWS: GoodsRow[] = [
  ['赛鸽比赛期高能混合粮 20kg', '鸽粮', '五谷丰翼鸽粮铺', 168, 198, 860, 5230],
  ['幼鸽育雏粮 10kg 低蛋白易消化', '鸽粮', '五谷丰翼鸽粮铺', 92, 108, 640, 3184],
  ['换羽期专用粮 20kg 添加油菜籽', '鸽粮', '五谷丰翼鸽粮铺', 159, 186, 415, 1876],
  ['2027年全国统一足环 10枚装', '足环', 'Vexa协会自营店', 60, 60, 9800, 12640],
  ['纪念版彩色足环 单枚带证书', '足环', 'Vexa协会自营店', 15, 20, 3200, 4471],
  ['手工藤编运输笼 4羽装', '鸽笼', '老友鸽具行', 138, 168, 96, 742],
  ['加厚双门集鸽笼 20羽装', '鸽笼', '晴岚鸽具', 219, 259, 150, 531],
  ['赛后恢复电解多维 500ml', '营养品', '康羽保健', 58, 72, 1260, 6398],
  ['育种期维生素E油 250ml', '营养品', '康羽保健', 46, 55, 730, 2905],
  ['防溅饮水器 5升 易拆洗', '饮水器', '晴岚鸽具', 29.9, 39, 1480, 4817],
  ['智能电子计时钟 双感应踏板', '计时钟', '准点赛钟', 1680, 1980, 62, 318],
  ['便携式训放计时钟', '计时钟', '准点赛钟', 880, 990, 105, 426],
  ['《赛鸽饲养与训练》精装', '图书', '翰羽书屋', 68, 88, 540, 1973],
  ['《看懂鸽眼》全彩图册', '图书', '翰羽书屋', 79, 98, 320, 1105],
  ['带顶防洒食槽 60厘米', '食槽', '晴岚鸽具', 36, 45, 890, 2764],
  ['石膏保温巢盆 2只装', '巢盆', '南粤鸽舍用品', 32, 40, 760, 2150],
  ['红土保健砂 2.5kg 桶装', '保健砂', '康羽保健', 26, 32, 1900, 8036],
  ['综合矿物砖 6块装', '保健砂', '南粤鸽舍用品', 39, 48, 680, 1822],
  ['信鸽亲子鉴定采样盒', 'DNA检测', 'Vexa协会自营店', 120, 150, 2000, 2687],
  ['鸽舍温和消毒液 1升', '消毒清洁', '南粤鸽舍用品', 35, 42, 1130, 3359],
]

/**
 * The seed holds row and article: its remainder by 12 is the place in `ARTICLES`. The fourth row,
 * a ring at place 1, gets 3 * 12 + 1 = 37. A category outside the list would count as -1 and slip
 * into the range of the row before.
 */
export const goods: Goods[] = GOODS_ROWS.map(
  ([name, category, sellerName, price, marketPrice, stock, sold], index) => ({
    key: `sp${String(4001 + index)}`,
    name,
    category,
    seller: find(sellers, (seller) => seller.name === sellerName, sellerName).key,
    price,
    marketPrice,
    stock,
    sold,
    picture: picture('goods', index * ARTICLES.length + ARTICLES.indexOf(category), printed(name)),
  }),
)
