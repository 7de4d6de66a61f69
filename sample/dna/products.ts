/*
 * Builds a catalogue of pigeon gene tests from a table of rows when the module loads, and answers
 * the app's requests for the list, the detail and the description pages out of it. The routes that
 * name a key go through `productOf`, so an unknown key meets the same code in each of them. Page
 * content is HTML put together by `chapters`. What changes while the server runs is the list
 * behind `enquiriesOf`, to which the storage route adds a form once it has passed the checks.
 */
import { DnaType, type DnaProduct, type DnaTypeCode } from '../../src/dna/products'
import { Failure, kept, type Feature, type Form } from '../feature'
import { found } from '../kit'
import { picture } from '../world'

export interface Product extends DnaProduct {
  type: DnaTypeCode
  /** The `product_type` of the coupons that are for it alone. */
  couponType?: number
}

export const laboratory = {
  inspection_man: '协会基因检测中心',
  inspection_tel: '13800002030',
  inspection_address: '北京市海淀区样例路30号实验楼2层',
}

const buy_tips = '请在付款后<b>7天内</b>寄出样本，实验室收样后5个工作日出具报告。'

/**
 * The order of the rows is the order of the list that the app gets. Key, title, price and
 * description are all strings, so the compiler won't notice two of them swapped: keep them in step
 * with the destructuring in `products`. The enquiry row has an empty price and a `couponType` of
 * 0.
 */
const rows: [
  key: string,
  type: DnaTypeCode,
  title: string,
  price: string,
  couponType: number,
  desc: string,
][] = [
  [
    'identity',
    DnaType.identity,
    '信鸽DNA身份证',
    '100',
    31,
    '为爱鸽建立终身唯一的基因档案，交易、参赛都有据可查。',
  ],
  [
    'family',
    DnaType.parentChild,
    '信鸽亲子检测',
    '120',
    32,
    '比对子代与亲代的基因位点，让血统书经得起验证。',
  ],
  [
    'individual',
    DnaType.individual,
    '信鸽个体识别',
    '120',
    33,
    '判定两份样本是否来自同一羽信鸽，防止调包与套环。',
  ],
  [
    'flight',
    DnaType.flight,
    '信鸽飞行能力检测',
    '260',
    34,
    '检测与耐力、定向相关的基因，为选种配对提供参考。',
  ],
  ['sex', DnaType.sex, '信鸽性别检测', '19.9', 35, '几根羽毛即可分辨雌雄，幼鸽同样适用。'],
  [
    'service',
    DnaType.enquiry,
    '公棚、俱乐部基因存档',
    '',
    0,
    '为整棚赛鸽上门采样并保存样本，按羽数提供方案。',
  ],
]

export const products: Product[] = rows.map(([unique_key, type, title, price, couponType, desc]) => ({
  unique_key,
  type,
  title,
  price,
  couponType,
  desc: `<p>${desc}</p>`,
  buy_tips,
  ...laboratory,
}))

/**
 * Without a key nothing matches, since each row has one; `found` then gets 3904 as the code to end
 * with.
 */
export const productOf = (key?: string) =>
  found(
    products.find(({ unique_key }) => unique_key === key),
    3904,
  )

/**
 * Starts empty for each association and hands out the same array from then on, so what the storage
 * route pushes stays.
 */
export const enquiriesOf = kept((): Form[] => [])

const shared = (app_share_title: string) => ({ app_share_title, app_share_image: picture('menu', 'dna') })
const chapters = (banner: string, texts: Record<string, string>) =>
  `<p><img src="/static${picture('banner', 30, banner, 'Vexa协会基因检测')}" alt=""></p>` +
  Object.entries(texts)
    .map(([title, text]) => `<h3>${title}</h3><p>${text}</p>`)
    .join('')

const sampling = {
  采样: '戴一次性手套，从胸部拔取5至8根带毛囊的羽毛，不要触碰羽根。',
  封装: '每羽信鸽使用一个纸质信封，写明完整足环号，保持干燥。',
  寄送: `寄往${laboratory.inspection_address}，并附上订单编号。`,
}

export default {
  routes: {
    'GET genetesting-product-list.html': () => ({
      ...shared('信鸽基因检测'),
      list: products.map(({ unique_key, title, type, price, desc }) => ({
        unique_key,
        title,
        type,
        price,
        desc,
      })),
    }),

    'GET genetesting-product-detail-{key}.html': ({ keys }): DnaProduct => {
      // The return type alone would let `couponType` through at run time, so it is taken off by
      // hand.
      const { couponType: _type, ...product } = productOf(keys.key)
      return product
    },

    'GET genetesting-product-desc-{type}-{key}.html': ({ keys }) => {
      const { title, desc } = productOf(keys.key)
      const enterprise = { 企业购买: `50羽以上可上门采样、对公结算，请致电${laboratory.inspection_tel}。` }
      // Only `enterprise` brings the text for bulk buyers; any other type in the path gets the
      // sampling steps.
      return {
        ...shared(title),
        content: chapters(title, keys.type === 'enterprise' ? enterprise : sampling) + desc,
      }
    },

    'GET genetesting-sampling-desc.html': () => ({
      ...shared('采样教学及服务'),
      content: chapters('采样教学', sampling),
    }),

    'POST dna-advert.html': () => ({
      title: '信鸽基因检测',
      content: chapters('好鸽子，有基因为证', {
        血统可验证: '带有DNA标识的信鸽，都在协会实验室留有基因档案。',
        一次采样: '检测过的信鸽再做比对，无需二次取样，免收检测费。',
      }),
    }),

    'GET genetesting-promise.html': () => ({
      title: '检测委托书及承诺',
      content: [
        '本人委托Vexa协会基因检测中心对所寄样本进行检测，并承诺：',
        '一、样本取自订单所列足环号的信鸽，来源真实、合法。',
        '二、知悉检测结果仅对所寄样本负责；样本不合格时，同意重新采样。',
        '三、同意检测中心保存样本与基因数据，用于今后的比对。',
      ]
        .map((line) => `<p>${line}</p>`)
        .join(''),
    }),

    'POST genetesting-product-storage-{key}.html': ({ sample, user, keys, form }) => {
      // The first check that fails decides the code: the wrong product, then a missing category,
      // an unknown one, and last a missing name or phone number. Reading `user` in the parameters
      // comes before them all, so a request without a login ends there.
      if (productOf(keys.key).type !== DnaType.enquiry) throw new Failure(3904)
      if (!form.category) throw new Failure(3918)
      if (!['1', '2', '3'].includes(form.category)) throw new Failure(3919)
      if (!form.man || !form.tel) throw new Failure(3901)
      // `account` stands after the spread, so a form field of that name can't replace the account
      // of the login.
      enquiriesOf(sample).push({ ...form, account: user.data.account })
    },
  },
} satisfies Feature
