/*
 * Adds a GPS ring partner to the sample: adverts, a menu entry, and a page outside the app. The
 * app posts to the token route and gets an encoded address that carries the user's account as
 * `owner`; the page then lists that owner's pigeons. Battery and distance follow from the row's
 * index, so they stay the same while the order does.
 */
import type { Feature } from '../feature'
import { htmlPage } from '../html'
import { menuItem } from '../kit'
import { lofts, picture, pigeonsOf } from '../world'

/** Below the race line query. */
export const lineAdverts = () =>
  [
    { title: 'GPS足环', subtitle: '看清每一次归巢的路', type: 85, unique_key: '' },
    { title: lofts[2]!.name, subtitle: '春季收鸽进行中', type: 19, unique_key: lofts[2]!.key },
  ].map(({ subtitle, ...item }, index) => ({
    ...item,
    image: picture('banner', 51 + index, item.title, subtitle),
    width: 750,
  }))

/** The partner that tracks pigeons by GPS. */
export default {
  home: { nav: [menuItem('GPS足环', 'ring', 85)] },
  routes: {
    'POST vexa/access_token': ({ user, origins }) => ({
      redirect_url: encodeURIComponent(`${origins.outside}/gps-rings.html?owner=${user.data.account}`),
    }),
  },
  outside: {
    'gps-rings.html': ({ form }) =>
      htmlPage(
        '云迹GPS足环',
        `<h1>云迹GPS足环</h1><div class="facts">合作伙伴提供的服务</div><img src="/static${picture('race', 3)}" alt="">
        <h2>我的足环</h2>
        <table><tr><th>足环号</th><th>电量</th><th>最近一次训放</th></tr>${pigeonsOf(form.owner)
          .map(
            ({ ring }, index) =>
              `<tr><td>${ring}</td><td>${96 - ((index * 17) % 60)}%</td><td>${50 + index * 30}公里</td></tr>`,
          )
          .join('')}</table>`,
      ),
  },
  // Leads to the token route above, so the two paths have to change together.
  settings: ({ app }) => ({ GPS_FOOTRING_GATEWAY_URL: `${app}/api/vexa/access_token` }),
} satisfies Feature
