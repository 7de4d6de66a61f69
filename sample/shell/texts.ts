/*
 * Answers three requests with ready-made HTML: the rules for points, the rules of an auction and a
 * table of family results. None of them looks at the user or at the key in the address, so the
 * answer does not depend on which goods or subject was asked for.
 */
import { paragraphs } from '../kit'
import { associations, picture } from '../world'
import type { Feature } from '../feature'

/** The texts that the app shows as they are: rules, explanations, results of a pigeon's family. */
export default {
  routes: {
    'GET about-{key:any}.html': () => ({
      title: '积分规则',
      content:
        '<h3>一、怎样获得积分</h3>' +
        paragraphs(
          '1. 在线上商城购物，每满 <strong>10</strong> 元得 <strong>1</strong> 积分，确认收货后到账；',
          '2. 拍得的赛鸽确认收货后，同样赠送积分；',
          '3. 参加协会组织的答题、投票等活动，按活动说明获得积分。',
        ) +
        '<h3>二、怎样使用积分</h3>' +
        paragraphs(
          '积分可在积分商城兑换足环、鸽药和优惠券，也可参加积分抽奖。兑换后的积分不予退还。',
          '积分自获得之日起两年内有效，到期前 30 天会在消息中提醒。',
        ) +
        '<h3>三、其他</h3>' +
        '<p>对积分有疑问，请拨打客服电话 <a href="tel:010-85550123">010-85550123</a>。</p>',
    }),

    'POST market-subject-rule-{key}.html': () => ({
      title: '拍卖规则',
      desc:
        `<p><img src="/static${picture('advert', 3)}" width="1200" alt=""></p>` +
        paragraphs(
          '<strong>一、出价</strong>　本专场采用网上竞价，价高者得。出价后不可撤回，请按自身能力谨慎出价。',
          '<strong>二、延时</strong>　结束前五分钟内有人出价，该鸽的结束时间顺延五分钟，直至无人再出价。',
          '<strong>三、付款</strong>　成交后请在三日内付清全款。逾期未付的，保证金不退，并暂停参拍资格三个月。',
          '<strong>四、交付</strong>　卖家在收到付款通知后七日内发鸽，附血统书与足环证。运输途中的伤亡由承运方赔付。',
        ),
    }),

    'GET goods-info-{key}-score.html': () => ({
      title: '获奖成绩',
      content:
        '<p>该鸽直系亲属在协会备案赛事中的成绩：</p><table><tr>' +
        ['足环号码', '关系', '赛事', '空距（公里）', '羽数', '名次', '分速（米/分）']
          .map((name) => `<th>${name}</th>`)
          .join('') +
        '</tr>' +
        associations
          .slice(0, 6)
          .map(({ name }, index) => {
            // Figures grow or shrink with the row's index, so that the rows differ but stay the
            // same between requests. Row 0 has ring `2024-01-045127`, 512.338 km, 2138 birds, rank
            // 3 and speed 1326.4182; row 1 has `2024-02-045438`, 533.755, 2234, 10 and 1309.0792.
            // The six kinship labels go with `slice(0, 6)`: a seventh row would show `undefined`.
            const cells = [
              `2024-${String(index + 1).padStart(2, '0')}-04${5127 + index * 311}`,
              ['父', '母', '祖父', '祖母', '外祖父', '外祖母'][index],
              `${name}秋季决赛`,
              (512.338 + index * 21.417).toFixed(3),
              2138 + index * 96,
              3 + index * 7,
              (1326.4182 - index * 17.339).toFixed(4),
            ]
            return `<tr>${cells.map((cell) => `<td>${cell}</td>`).join('')}</tr>`
          })
          .join('') +
        '</table>',
    }),
  },
} satisfies Feature
