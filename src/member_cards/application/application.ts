/*
 * Gathers the plain data work around a membership application: values to prefill the form, picker
 * choices, the check before sending, and the server's answer read back from the card list.
 * `ownData` gives a `SavedApplication` under the form's own field names, and `faultOf` takes the
 * completed `MemberApplication` and reports one fault at a time. `answerIn` cuts the card that was
 * found down to a `SubmitAnswer`. No function here keeps anything between calls.
 */
import { getAccountInfoData, getHouseData } from '@/core/user_records'
import { checkCardNumber } from '@/core/validators'
import type { PickerOption } from '@/widgets/forms/pickers/picker'
import { associationName, type CardList, type EnrollType, type MemberCard } from '../cards/member_card'
import { partsOf, type Coordinates } from '../coordinates'
import type { PhotoKey } from '../photos'

type Id = number | string
type Named = { id: Id; name?: string | null }

export interface MemberApplication extends Coordinates {
  name: string
  card_type: Id
  cardid: string
  state: Id
  city: Id
  region: Id
  address: string
  association_id?: Id
  old_number: string
  house_number: string
  icon: string
  old_picon?: string
  old_hicon?: string
}

/** The source pictures of the photos. */
export type OriginImg = Partial<Record<PhotoKey, string>>

/**
 * The form's fields plus `icon_origin`, `old_picon_origin` and `old_hicon_origin`; each may be
 * absent or null.
 */
export type SavedApplication = { [Field in keyof MemberApplication | `${PhotoKey}_origin`]?: Id | null }

/** What the app knows of whoever applies for the first time. */
export function ownData(): SavedApplication {
  const { name, origin_cardid: cardid } = getAccountInfoData()
  const { number: house_number, ...position } = getHouseData() ?? {}
  // `name` and `cardid` follow the spread so that the account's values win over the house
  // record's. A missing number counts as type 1, like one of 18 characters; 'H12345678' has 9 and
  // gives 2.
  return { ...position, name, cardid, card_type: !cardid || cardid.length === 18 ? 1 : 2, house_number }
}

export interface ApplyParams {
  /** By province. */
  enroll: Record<string, EnrollType>
  /** The groups by province, and the associations by group. */
  association?: { left?: Record<string, Named[]>; right?: Record<string, Named[]> }
  /** Of the applicant's earlier application. */
  info?: Pick<SavedApplication, 'name' | 'card_type' | 'cardid'> | null
}

export interface SubmitAnswer {
  id: Id
  enroll_type: EnrollType
  status: 1 | 2 | 3
  association?: { name?: string } | null
}

/** What the server has answered to an application, as the list of cards tells it. */
export function answerIn(list: CardList, isItsCard: (card: MemberCard) => boolean): SubmitAnswer {
  // The caller must know that the card is in the list: both assertions fail at run time without a
  // card array or a match.
  const card = list.card!.find(isItsCard)!
  const { id, enroll_type, status } = card
  const association = { name: associationName(card, list) }
  return { id, enroll_type, status: status as SubmitAnswer['status'], association }
}

export const FORM_HEADING = '请认真仔细填写您的会员卡资料，确保正确无误'

export const cardTypes = [
  { text: '身份证', value: 1 },
  { text: '港澳回乡证', value: 2 },
]
/**
 * Ids may come as text, so '1' and 1 both give the first entry; a missing type falls to the
 * second.
 */
export const cardTypeOf = (type?: Id | null) => cardTypes[Number(type) === 1 ? 0 : 1]!

/**
 * Groups become the first column and their associations the children. A province without groups
 * gives an empty list, and a group without associations gets empty children.
 */
export function associationColumns({ association }: ApplyParams, state: Id): PickerOption[] {
  const option = ({ id, name }: Named) => ({ text: name || '--', value: id })
  return (association?.left?.[state] ?? []).map((group) => ({
    ...option(group),
    children: (association?.right?.[group.id] ?? []).map(option),
  }))
}

/** A field may also hold a lone sign or point. */
const isNumber = (part: string) => part !== '' && !Number.isNaN(Number(part))

/** What is wrong with the record, as a toast or as a dialog. */
export function faultOf(record: MemberApplication): { toast?: string; dialog?: string } | undefined {
  const [longitude, latitude] = [partsOf(record, 'longitude'), partsOf(record, 'latitude')]
  // The conditions are all computed before the call, and the first that holds supplies the text,
  // so the order of the rows decides which fault the user sees.
  const first = (...checks: [failed: boolean, text: string][]) => checks.find(([failed]) => failed)?.[1]

  const missing = first(
    [!record.name, '请输入您的姓名'],
    [!record.card_type, '请选择证件类型'],
    [!record.cardid, '请输入您的证件号码'],
    [!record.city, '请选择鸽棚所在的城市/区域'],
    [!record.address, '请输入详细地址（例如：xxx街xxx号）'],
    [!record.house_number, '请输入您的鸽舍棚号'],
    [!longitude.every(isNumber), '请输入鸽舍经度'],
    [!latitude.every(isNumber), '请输入鸽舍纬度'],
    [!record.icon, '请选择个人照片'],
  )
  if (missing) return { toast: missing }

  // Both branches give either `true` or the text of the fault, hence the comparison with `true`
  // below.
  const identity =
    Number(record.card_type) === 1
      ? checkCardNumber(record.cardid)
      : /^[HM]\d{8}$/i.test(record.cardid) || '您输入的港澳回乡证格式错误'
  if (identity !== true) return { dialog: identity }

  const tooLong = first(
    [record.old_number.length > 20, '原会员编号不能超过20个字符'],
    [record.house_number.length > 20, '鸽舍棚号不能超过20个字符'],
  )
  if (tooLong) return { toast: tooLong }

  // The absolute value lets west and south pass as negative degrees: '-180.5' becomes 180.5 and is
  // refused. It relies on the number check above, since a NaN would fail no comparison.
  const size = (part?: string) => Math.abs(Number(part))
  // Degrees may equal their limit, minutes and seconds may not: 180 degrees pass, 60 minutes do
  // not.
  const beyond = first(
    [size(longitude[0]) > 180, `鸽棚经度E填写【${longitude[0]}】度错误，该数值不能超过180`],
    [size(longitude[1]) >= 60, `鸽棚经度E填写【${longitude[1]}】分错误，该数值必须小于60`],
    [size(longitude[2]) >= 60, `鸽棚经度E填写【${longitude[2]}】秒错误，该数值必须小于60`],
    [size(latitude[0]) > 90, `鸽棚纬度N填写【${latitude[0]}】度错误，该数值不能超过90`],
    [size(latitude[1]) >= 60, `鸽棚纬度N填写【${latitude[1]}】分错误，该数值必须小于60`],
    [size(latitude[2]) >= 60, `鸽棚纬度N填写【${latitude[2]}】秒错误，该数值必须小于60`],
  )
  return beyond ? { dialog: beyond } : undefined
}
