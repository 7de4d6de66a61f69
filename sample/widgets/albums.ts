/*
 * Answers every album key with the same titles and uses the key only as part of the picture seeds,
 * so that albums differ in their images.
 */
import type { Feature } from '../feature'
import { daysFromNow, picture } from '../world'

const places = ['开笼现场', '集鸽车辆', '归巢第一羽', '颁奖典礼', '鸽舍全景', '裁判验鸽']

export default {
  routes: {
    'GET album-detail-{key}.html': ({ keys }) => ({
      album: { title: '赛事相册' },
      source: { name: 'Vexa协会摄影组' },
      list: places.map((title, index) => ({
        image: picture('race', `${keys.key}-${index}`),
        width: 2048,
        height: 1152,
        title,
        create_time: daysFromNow(index - 20),
      })),
    }),
  },
} satisfies Feature
