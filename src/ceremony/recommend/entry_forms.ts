/*
 * Describes the recommendation forms as data: the rows of each, where the user's earlier entries
 * sit in a prize's answer, and how a form is sent. Small builders derive the usual texts from a
 * label, and a spread with a few members after it changes what differs. It is configuration only
 * and neither draws nor sends anything itself.
 */
import { raceModels } from '../awards/award_tables'
import type { AwardPrizeDetail } from '../awards/records'
import type { RecommendExtras } from './recommend_pages'
import type { Row, Values } from './rows'

/**
 * Only `rows` and `entriesOf` are required. A plain form such as `race` adds no more than its
 * event.
 */
export interface EntryForm {
  rows: Row[]
  /** The order of its checks, where it has its own. */
  order?: string[]
  /** The user's entries of this kind. */
  entriesOf(prize: AwardPrizeDetail): (Values | undefined)[] | undefined
  /** The one that was tapped, where a prize takes several; otherwise its only one is changed. */
  tapped?(extras: RecommendExtras): Values | undefined
  /** Where it is sent, if not to the prize. */
  pathOf?(extras: RecommendExtras): string
  /** The field that carries a changed entry's key, and the entry's member with it; both `unique_key` by default. */
  key?: { field: string; member: string }
  /** Another page may submit it by this event. */
  event?: string
  /** For so many ms after sending, it sends nothing more. */
  lock?: number
  /** A tap beside the fields doesn't close the keyboard. */
  keepsFocus?: boolean
}

/**
 * The hint follows from the label: `产品名称` gives `请输入产品名称`. `as const` keeps `kind` a literal,
 * which would otherwise widen to `string`.
 */
const text = (name: string, label: string) => ({ kind: 'text', name, label, hint: `请输入${label}` }) as const
/**
 * The spread has to come first, so that `area` replaces the `text` kind it brings.
 */
const area = (name: string, label: string) => ({ ...text(name, label), kind: 'area' }) as const
/**
 * The part that documents, tiles and photos share; each of them adds its own `kind`. For `营业执照`
 * the hint is `选择营业执照` and the text for a missing picture `请添加营业执照`.
 */
const picture = (name: string, label: string) => ({
  name,
  label,
  hint: `选择${label}`,
  missing: `请添加${label}`,
})
const document = (name: string, label: string) => ({ ...picture(name, label), kind: 'document' }) as const
/**
 * `max` also goes into the note, so 2 reads `(最多2张)` and limit and wording stay in step.
 */
const tiles = (name: string, label: string, max: number) =>
  ({ ...picture(name, label), kind: 'tiles', max, note: `(最多${max}张)` }) as const
/**
 * The field is always `icon`, so a second photo in the same form would clash with the first. The
 * tuple type makes callers give exactly two numbers for `crop`.
 */
const photo = (label: string, path: string, ...crop: [number, number]) =>
  ({ ...picture('icon', label), kind: 'photo', path, crop }) as const

const organiserPhoto = photo('办赛单位照片', 'awards-image-grade.html', 350, 199)

/**
 * Two half-width rows for each of five rounds, ten in all. Stage 0 gives `dove_number[0]` labelled
 * `第一关集鸽羽数`, then `homing_number[0]`. The label is replaced after the spread, so the hint stays
 * without the round. `stage > 2` makes rounds four and five optional.
 */
const stageRows = [...'一二三四五'].flatMap((numeral, stage) =>
  Object.entries({ dove: '集鸽羽数', homing: '归巢羽数' }).map(([count, label]): Row => ({
    ...text(`${count}_number[${stage}]`, label),
    label: `第${numeral}关${label}`,
    half: true,
    optional: stage > 2,
    // The field name is not where an earlier entry keeps the figure, which sits in `checkpoint` by
    // round. A round it lacks gives undefined.
    from: (entry) => entry.checkpoint?.[stage]?.[count],
  })),
)

const productTypes = [
  { text: '鸽保健品', value: 1 },
  { text: '鸽粮', value: 2 },
  { text: '鸽具', value: 3 },
]
/**
 * Compares strictly with the number from `productTypes`, so `type` must be held as a number. Types
 * 1 and 2 call for the licence and approval number, type 3 for the inspection report and other
 * material.
 */
const isEquipment = ({ type }: Values) => type === 3
/**
 * Shared by the two licence rows. The condition also holds while no type is set, since undefined
 * is not 3.
 */
const licensed = { when: (values: Values) => !isEquipment(values), always: true }

/**
 * `satisfies` checks each form against `EntryForm` but keeps the form names as literal keys, along
 * with the members each one really has.
 */
export const entryForms = {
  company: {
    rows: [
      text('title', '办赛单位名称'),
      organiserPhoto,
      document('license', '营业执照'),
      text('url', '竞赛规程链接'),
      { ...text('amount', '比赛总奖金'), note: '(万元)' },
      text('number', '收鸽总羽数'),
      text('superior', '执裁单位'),
      ...stageRows,
    ],
    entriesOf: ({ company_list }) => company_list,
    event: 'SubmitRefInfo',
  },

  goodsCompany: {
    rows: [text('title', '商家名称'), { ...document('business_license', '营业执照'), thumbnail: true }],
    // Manufacturers carry their products next to `info`; this form edits `info` alone, so the
    // products are stripped off.
    entriesOf: ({ manufacturer_list }) => manufacturer_list?.map(({ info }) => info),
    key: { field: 'manufacturer_key', member: 'manufacturer_key' },
  },

  goods: {
    rows: [
      {
        kind: 'picker',
        name: 'type',
        label: '产品类别',
        hint: '请选择产品类别',
        options: productTypes,
        initial: 2,
      },
      text('title', '产品名称'),
      { ...photo('产品图片', 'awards-image-product.html', 350, 350), missing: '请选择产品图片' },
      { ...area('content', '产品介绍'), hint: '请输入产品介绍说明', missing: '请输入产品介绍' },
      { ...tiles('trademark_image', '产品商标证书', 2), missing: '请选择产品商标证书' },
      {
        ...document('production_license', '生产许可证'),
        missing: '请选择生产许可证',
        thumbnail: true,
        ...licensed,
      },
      { ...text('approval_number', '产品批准文号'), ...licensed },
      { ...tiles('inspect_report', '产品检测报告', 9), missing: '请选择产品检测报告', when: isEquipment },
      { ...tiles('material', '其他资质证明材料', 9), optional: true, when: isEquipment },
    ],
    order: [
      'title',
      'content',
      'icon',
      'trademark_image',
      'inspect_report',
      'production_license',
      'approval_number',
    ],
    // Products are listed under their manufacturer, and only those of the first one are taken as
    // the user's entries.
    entriesOf: ({ manufacturer_list }) => manufacturer_list?.[0]?.product_list,
    tapped: ({ GoodsData }) => GoodsData,
    // Products are sent to their manufacturer and not to the prize, so the page needs `CompanyKey`
    // in its extras: `c1` gives `awards-product-c1.html`.
    pathOf: ({ CompanyKey }) => `awards-product-${CompanyKey}.html`,
    key: { field: 'product_key', member: 'product_key' },
    event: 'GoodsRecSubmitInfo',
    lock: 5000,
    keepsFocus: true,
  },

  auctioneer: {
    rows: [
      text('title', '拍卖主持人姓名'),
      photo('拍卖主持人照片', 'awards-image-portrait.html', 350, 385),
      { ...text('team', '所在拍卖团队'), optional: true },
      { ...text('tel', '联系电话'), type: 'tel' },
      text('number', '2019年拍卖场次'),
      { ...document('license', '拍卖从业资质'), optional: true },
      area('content', '年度主要场次成绩介绍'),
    ],
    entriesOf: ({ auctioneer_list }) => auctioneer_list,
    // A prize may hold several auctioneers, so the one to change comes with the page's extras and
    // not from `entriesOf`.
    tapped: ({ AuctioneerData }) => AuctioneerData,
    event: 'SubmitRefInfo',
  },

  house: {
    rows: [
      text('title', '鸽舍名称'),
      {
        kind: 'region',
        name: 'place',
        label: '鸽舍所在地区',
        hint: '请选择地区',
        missing: '请选择鸽舍所在地区',
      },
      { ...text('tel', '手机号'), type: 'tel' },
      { ...text('number', '饲养信鸽数量'), maxlength: 6 },
      { ...text('names', '参赛使用名称'), kind: 'names' },
      photo('鸽舍照片', 'awards-image-house.html', 450, 256),
      area('content', '鸽舍年度重要成绩简介'),
    ],
    entriesOf: ({ house_list }) => house_list,
    key: { field: 'house_key', member: 'unique_key' },
    event: 'SubmitRecInfo',
    keepsFocus: true,
  },

  innovation: {
    rows: [
      { ...area('title', '创新内容'), hint: '请简要输入创新内容' },
      { ...area('content', '创新说明'), hint: '请针对创新内容做详细说明' },
      { ...area('company', '创新单位/个人名称'), rows: 1, missing: '请输入创新单位（个人）名称' },
      {
        ...photo('创新单位/个人照片', 'awards-image-portrait.html', 350, 385),
        hint: '选择创新单位（个人）照片',
        missing: '请输入创新单位（个人）照片',
      },
      { ...area('introduce', '创新单位/个人自我介绍'), missing: '请输入创新单位（个人）自我介绍' },
      {
        ...tiles('material', '其他证明材料', 9),
        note: '（如专利证书、软件著作权等，最多9张）',
        hint: '选择其他资质证明材料',
        missing: '请添加相关证明材料',
      },
    ],
    order: ['title', 'content', 'icon', 'company', 'introduce', 'material'],
    entriesOf: ({ science_list }) => science_list,
    event: 'InnovateRecSubmitInfo',
    lock: 5000,
  },

  race: {
    rows: [
      text('title', '赛事名称'),
      text('company', '办赛单位名称'),
      organiserPhoto,
      document('license', '营业执照'),
      {
        kind: 'picker',
        name: 'model',
        label: '比赛模式',
        hint: '请选择',
        missing: '请选择比赛模式',
        options: raceModels,
      },
      { ...text('url', '竞赛规程链接'), optional: true },
      { ...text('amount', '预计比赛总奖金'), note: '(万元)' },
      text('number', '预计收鸽总羽数'),
      text('people', '预计参赛人数'),
    ],
    // With neither `tapped` nor `key` given, the prize's only race entry is the one changed, and
    // its key travels as `unique_key`.
    entriesOf: ({ race_list }) => race_list,
    event: 'SubmitRefInfo',
  },
} satisfies Record<string, EntryForm>
