import { DnaType } from '../products'

interface CommonKind {
  /** The `type` of the check for an earlier test; without one every ring is charged. */
  checkType?: number
  countLabel: string
  /** How the total comes about. */
  detail?(count: number, tested: number, price: string): string
  note?: string
  /** Of the rows that can be added. */
  label: string
  hint: string
  addText: string
  tooMany: string
}

export interface GroupTexts {
  title: string
  selfLabel: string
  selfHint: string
  hasRelation: boolean
  addText: string
  tooMany: string
  repeated: string
}

/** A form without `group` is one list of rings. */
export type FormKind = CommonKind & { group?: GroupTexts }

/** Of rings, of groups, and of the comparison rings of a group. */
export const MOST = 10

const ringList = {
  countLabel: '总羽数',
  label: '足环号',
  hint: '请输入信鸽的完整足环号',
  addText: '+我还要再增加一个新的检测信鸽',
  tooMany: '最多可添加10个足环号',
}

const groups = {
  countLabel: '需对比',
  detail: (count: number, tested: number, price: string) =>
    count ? `(需对比${count}-已检测${tested}) * ${price}` : '--',
  note: '已检测基因信鸽无需二次取样，免收检测费。',
}

export const formKinds = {
  [DnaType.identity]: {
    ...ringList,
    checkType: 1,
    detail: (count, tested, price) => `（总羽数${count}-已检测${tested}）*${price}`,
    note: '提示：已检测基因信鸽无需二次取样，免收检测费。',
  },
  [DnaType.flight]: ringList,
  [DnaType.sex]: {
    ...ringList,
    checkType: 6,
    detail: (count, tested, price) => `(总羽数${count}-已检测${tested}) * ${price}`,
    note: '已检测基因信鸽无需二次取样，免收检测费',
  },
  [DnaType.parentChild]: {
    ...groups,
    checkType: 2,
    label: '亲代',
    hint: '请输入亲代的完整足环号',
    addText: '+我还要再增加一个新的亲代',
    tooMany: '最多只能增加10只亲代',
    group: {
      title: '信鸽亲子检测',
      selfLabel: '子代',
      selfHint: '请输入子代的完整足环号',
      hasRelation: true,
      addText: '增加一组新的亲子检测',
      tooMany: '最多可添加10组亲子检测',
      repeated: '同一组检测中子代和亲代存在相同的足环号：',
    },
  },
  [DnaType.individual]: {
    ...groups,
    checkType: 3,
    label: '比对鸽',
    hint: '请输入比对鸽的完整足环号',
    addText: '+我还要再增加一个新的比对鸽',
    tooMany: '最多只能增加10只比对鸽',
    group: {
      title: '信鸽个体识别',
      selfLabel: '本鸽',
      selfHint: '请输入本鸽的完整足环号',
      hasRelation: false,
      addText: '增加一组新的个体识别',
      tooMany: '最多可添加10组个体识别',
      repeated: '同一组检测中本鸽和比对鸽存在相同的足环号：',
    },
  },
} satisfies Record<number, FormKind>
