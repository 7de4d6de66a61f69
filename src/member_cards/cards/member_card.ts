/** 1 awaiting review, 2 refused, 3 passed, 4 reported lost, 5 expelled. */
export type CardStatus = 1 | 2 | 3 | 4 | 5

/** 1 approval by the association, 2 association matched by region, 3 matched by card number. */
export type EnrollType = 1 | 2 | 3

export interface MemberCard {
  id: number | string
  status: CardStatus
  b_activate: boolean
  enroll_type: EnrollType
  association_id?: number | string | null
  card_no?: string | null
  name?: string | null
  address?: string | null
}

export interface CardList {
  card?: MemberCard[] | null
  association?: Record<string, string> | null
}

export interface CardDetail {
  qr: string
  name: string
  association: string
  number: string
  no: string
}

export interface ActivateData {
  /** To be written to the chip. */
  code?: string
  card_no: string
  number: string
}

export const MOST_CARDS = 5

/**
 * Without a number only the prefix remains.
 */
export const cardNumberText = (number?: string | null) => `VEXA-NO.${number ?? ''}`

/**
 * An id that the list's map does not hold gives an empty text.
 */
export const associationName = ({ association_id }: MemberCard, list: CardList) =>
  list.association?.[association_id ?? ''] ?? ''

/**
 * A card matched by number shows its member's name until it is bound, because `stateOf` then puts
 * the address on the second line. After binding it shows the association, as the other types do.
 */
export const firstLine = (card: MemberCard, list: CardList) =>
  Number(card.enroll_type) === 3 && !card.b_activate ? (card.name ?? '') : associationName(card, list)

export interface CardState {
  line: string
  mark?: string
  look?: 'waiting' | 'refused' | 'passed' | 'button'
  leadsTo?:
    | 'member_info_edit_main'
    | 'my_member_card'
    | 'member_info_submit_result_2'
    | 'card_activate_index'
    | 'expelled'
}

/**
 * Gives the second line, the mark and the target page of a card. Status and type pass through
 * `Number`, so '3' works like 3.
 */
export function stateOf(card: MemberCard): CardState {
  const number = cardNumberText(card.card_no)
  const type = Number(card.enroll_type)
  switch (Number(card.status)) {
    case 1:
      return { line: '请等待协会审核或联系该协会审核', mark: '待审核', look: 'waiting' }
    case 2:
      return {
        line: '资料不符被拒，请联系协会了解详情',
        mark: '已拒绝',
        look: 'refused',
        leadsTo: 'member_info_edit_main',
      }
    case 3:
      // Has to come before the return below, or a bound card would be offered for binding again.
      if (card.b_activate) return { line: number, mark: '已绑卡', look: 'passed', leadsTo: 'my_member_card' }
      // Type 2 passes through a result page first, while types 1 and 3 go straight to activation.
      return {
        line: type === 3 ? (card.address ?? '') : '请尽快绑定您的会员卡',
        mark: '点击绑定',
        look: 'button',
        leadsTo: type === 2 ? 'member_info_submit_result_2' : 'card_activate_index',
      }
    // Leads to activation whatever `b_activate` says, as a lost card is to be bound anew.
    case 4:
      return {
        line: `${number}（已挂失）`,
        mark: '重新绑卡',
        look: 'refused',
        leadsTo: 'card_activate_index',
      }
    case 5:
      return { line: `${number}（已失效）`, mark: '已被开除', look: 'refused', leadsTo: 'expelled' }
    // An unknown status gives no mark and no page to open.
    default:
      return { line: '' }
  }
}
