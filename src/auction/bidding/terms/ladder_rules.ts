/*
 * Supplies the explanatory texts for the two built-in kinds of price ladder. The 258 text is
 * computed from the same rungs that bids are checked against, while the banded one is fixed
 * wording.
 */
import { offer258LadderData } from '../offer/price_rules'

export interface LadderRules {
  title: string
  heading: string
  blocks: { title?: string; text: string }[]
  closing?: string
}

const BAND_ENDS = [3000, 5000, 10000, 30000, 50000, 100000, 300000, 500000, 1000000]

export const onInit258LadderInfo = (): LadderRules => ({
  title: '258阶梯出价标准',
  heading:
    '根据现场拍卖通用出价规则，当商品加价采用“258阶梯出价“时，商品出价只能按照各档位指定的价格进行出价，可以越档位出价，但不可以自由增加或减少档位指定的价格。“258阶梯出价”各档位可出价格如下：',
  blocks: BAND_ENDS.map((end, index) => {
    // A band leaves out its start and includes its end, so 3000 is listed once, in the first band,
    // and the second reads 3500-4000-4500-5000. The first band has no predecessor and starts from
    // 0.
    const start = BAND_ENDS[index - 1] ?? 0
    return {
      title: `☆\u00a0竞价${start ? `${start}~${end}元` : `${end}元以下`}时，各档位可出价格为：`,
      text: offer258LadderData.filter((price) => price > start && price <= end).join('-'),
    }
  }),
  closing: '后面的价格以此类推。',
})

export const onInitNormalLadderInfo = (): LadderRules => ({
  title: '阶梯加价标准',
  heading: '“阶梯加价”是指当商品竞价处于不同价位时，按照不同的加价幅度进行加价。“阶梯加价”加价幅度如下：',
  blocks: [
    '竞价3000元以下， 每次阶梯加价200元',
    '竞价3000元（含）以上， 每次阶梯加价500元',
    '竞价5000元（含）以上， 每次阶梯加价1000元',
    '竞价10000元（含）以上，每次阶梯加价2000元',
    '竞价30000元（含）以上，每次阶梯加价5000元',
    '竞价50000元（含）以上，每次阶梯加价10000元',
    '竞价100000（含）元以上，每次阶梯加价20000元',
    '竞价300000元（含）以上，每次阶梯加价50000元',
    '竞价500000元（含）以上，每次阶梯加价100000元',
  ].map((text) => ({ text })),
})
