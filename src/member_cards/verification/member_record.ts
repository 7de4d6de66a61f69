/*
 * Turns a verified member's record into labelled rows for display and ends a verification by
 * opening the detail page. `baseRows` and `detailRows` both go through `filled`, so a value that
 * is missing leaves no empty row.
 */
import { openPage } from '@/navigation/openers/common'
import { cardNumberText } from '../cards/member_card'
import { coordinateLines, type Coordinates } from '../coordinates'
import type { PhotoKey } from '../photos'
import { giveWayTo } from '../reading/steps'

type Field =
  | 'icon'
  | 'name'
  | 'gender'
  | 'tel'
  | 'id'
  | 'card_no'
  | 'cardid'
  | 'address'
  | 'house_number'
  | 'old_number'
  | 'association'

/** Only a full record has a `cardid`. */
export type MemberCardInfo = Partial<
  Record<Field | `${PhotoKey}_origin`, string | null> &
    Coordinates<string | number | null> & { status: number }
>

export interface VerifyAnswer {
  /** To be written to the chip. */
  code?: string
  info: MemberCardInfo
}

/**
 * These codes differ from `CardStatus`: 2 means lost here, but refused there.
 */
export const statuses: Record<string, { text: string; look: string }> = {
  1: { text: '正常', look: 'valid' },
  2: { text: '挂失', look: 'lost' },
  3: { text: '失效', look: 'void' },
}

/**
 * Rows keep the order in which they are written in the object.
 */
const filled = (rows: Record<string, string | null | undefined>) =>
  Object.entries(rows).filter(([, value]) => value)

export const baseRows = ({ name, gender, tel, id }: MemberCardInfo) =>
  filled({ 姓名: name, 性别: gender, 手机: tel, 电子会员编号: id })

/** The row that opens them. */
export const OLD_CARD_PHOTOS = '原会员证照'

/**
 * The status row depends on `cardid`, so only a full record shows it, and an unknown status drops
 * out. A record without coordinates joins to an empty text and loses its row too.
 */
export const detailRows = (info: MemberCardInfo) =>
  filled({
    实体卡号: info.card_no && cardNumberText(info.card_no),
    证件号码: info.cardid,
    鸽棚地址: info.address,
    鸽舍棚号: info.house_number,
    鸽舍坐标: coordinateLines(info).join('\n'),
    原会员编号: info.old_number,
    [OLD_CARD_PHOTOS]: (info.old_picon_origin || info.old_hicon_origin) && '查看',
    所属协会: info.association,
    状态: info.cardid && statuses[info.status ?? '']?.text,
  })

/**
 * Needs an earlier step that has stored its answer under the name `verification`.
 */
export const showMember = giveWayTo(({ answers }) =>
  openPage('member_card/member_card_detail_info', { DetailData: answers.verification }),
)
