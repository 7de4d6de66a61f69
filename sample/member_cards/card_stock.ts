import type { CardChallenge } from '../../src/runtime/types'

/** A card as it was made: known to the association, and lying beside the phone. */
export interface PhysicalCard {
  label: string
  kind: 'member' | 'void' | 'referee'
  uid: string
  no: string
  /** What its printed QR code says. */
  qr: string
  secret: string
  /** Number of the issuing association. */
  association: string
}

const ROWS = [
  ['河北新卡一', '030000'],
  ['河北新卡二', '030000'],
  ['河北新卡三', '030000'],
  ['北京新卡一', '010000'],
  ['北京新卡二', '010000'],
  ['天津新卡', '020000'],
  ['山东协会的卡', '150000'],
  ['已使用的卡', '010000'],
  ['已挂失的卡', '030000'],
  ['被开除会员的卡', '020000'],
  ['作废的卡', '030000', 'void'],
  ['裁判员卡', '010000', 'referee'],
  ['备用裁判卡', '030000', 'referee'],
  ['已绑定的裁判卡', '010000', 'referee'],
] as const

export const cardStock: PhysicalCard[] = ROWS.map(([label, association, kind], index) => {
  const no = `${association.slice(0, 2)}${6001 + index}`
  const uid = `04A7C21E5B${(0x6f80 + index * 37).toString(16).toUpperCase()}`
  return {
    label,
    kind: kind ?? 'member',
    uid,
    no,
    qr: `VEXA-CARD:${no}:${uid.slice(-4)}`,
    secret: `secret-${no}`,
    association,
  }
})

/** It copies the chip id of a real card, but has neither its secret nor a code that the association knows. */
const forged: PhysicalCard = {
  ...cardStock[0]!,
  label: '伪造的卡',
  secret: 'guessed',
  qr: 'VEXA-CARD:036001:0000',
}

export const cardsAtHand = [...cardStock, forged]
export const cardNamed = (label: string) => cardsAtHand.find((card) => card.label === label)!

/** Token, helper and code are the SHA-256 digests of these; without PUF the helper stays empty. */
export const proofTexts = ({ secret }: PhysicalCard, { random, authType }: CardChallenge) => [
  `token:${secret}:${authType}:${random}`,
  authType === '2' ? `helper:${secret}` : '',
  `code:${secret}:${random}`,
]
