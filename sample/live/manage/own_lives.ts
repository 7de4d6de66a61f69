/*
 * Answers an account's requests about its own lives and its streaming time, and plays its encoder
 * in two scenes. Requests that concern an account pass `checkAccepted` first and then reach its
 * `Studio`, which holds the lives and the seconds left. Create and edit check the whole form and
 * get back a function that writes it; `save` runs that function, then sets visibility and status.
 * Bought time is added in the order's `onPaid` callback, not while the order is placed.
 */
import type { LiveStatus } from '../../../src/live/live_data'
import type { LiveInfo, LivePushInfo, MyLiveList } from '../../../src/live/manage/lives/own_live'
import type { LiveTimerList } from '../../../src/live/manage/time/live_time'
import type { Feature, Form, SampleRequest } from '../../feature'
import { found, pageOf } from '../../kit'
import { registerOf } from '../../lofts/register'
import { escapeText } from '../../pictures/kit'
import { paymentDataOf, placeOrder } from '../../wallet/order_book'
import { withFiles } from '../lives'
import { checkAccepted, refuseFirst } from './applications'
import { minutesOf, pushAddressOf, studioOf, type OwnLive } from './studio'

const PAGE = 20

/**
 * The id is the position plus one, so reordering changes what an id buys. Amounts are in yuan: the
 * first package costs 3000 cents, or 0.5元 a minute.
 */
export const packages = [
  [60, 30],
  [300, 135],
  [600, 240],
  [3000, 900],
].map(([minutes, amount], index) => ({ id: index + 1, name: `${minutes}分钟套餐`, minutes, amount }))

/**
 * `studioOf` also settles a running push, so the routes see seconds that are up to date.
 */
function studioAsked({ sample, user }: SampleRequest) {
  checkAccepted(user)
  return studioOf(sample, user)
}

const commonOf = ({ live, isClosed }: OwnLive) => ({
  live_category: live.cate ? { gp: 1, club: 2 }[live.cate] : '',
  live_company: live.company ?? null,
  title: live.title,
  status: live.status,
  is_close: isClosed,
})

/** Checks the form of an open live; gives what writes it into one. */
function readForm(form: Form) {
  const cate = ({ 1: 'gp', 2: 'club' } as const)[form.live_category as 1 | 2]
  // The time is read as UTC+8 and kept in seconds: "2030-01-01 08:00" gives 1893456000. One that
  // can't be parsed gives NaN, which is refused below with 1914.
  const start = Date.parse(`${form.start_time}+08:00`.replace(' ', 'T')) / 1000
  const cover = /\/static(\/.+)/.exec(form.cover)?.[1]
  // All conditions are worked out before the call, so each must bear a missing field; hence the
  // `?.` on title and desc.
  refuseFirst(
    [!form.title, 1900],
    [form.title?.length > 30, 1901],
    [form.live_category && !cate, 1908],
    [cate && !registerOf[cate].some(({ name }) => name === form.live_company), 1910],
    [!cover, 1912],
    [!start, 1914],
    [!['0', '1'].includes(form.show), 1917],
    [!['1', '2', '3'].includes(form.status), 1919],
    [!form.desc, 1920],
    [form.desc?.length > 500, 1921],
  )
  return (own: OwnLive) => {
    own.desc = form.desc
    // Without a category the company becomes undefined, which also clears one given earlier. The
    // text is kept twice: as typed for the edit form, escaped for the live.
    Object.assign(own.live, {
      company: cate && form.live_company,
      title: form.title,
      cate,
      start,
      cover,
      desc: escapeText(form.desc),
    })
  }
}

function readClosedForm({ show, status, vod_url }: Form) {
  refuseFirst(
    [!['0', '1'].includes(show), 1917],
    [!['3', '5'].includes(status), 1919],
    [status === '5' && !vod_url, 1940],
    [status === '5' && !/<(iframe|video)\b/i.test(vod_url), 1941],
  )
  // A form without `vod_url` keeps the replay code; an empty one replaces it.
  return ({ live }: OwnLive) => void (live.embed = vod_url ?? live.embed)
}

/**
 * The form must have been checked before, as any `show` other than "0" makes the live visible.
 */
function save(request: SampleRequest, own: OwnLive, write: (own: OwnLive) => void) {
  write(own)
  own.live.isHidden = request.form.show === '0'
  // Only the platform lifts a ban.
  if (own.live.status !== 4) studioAsked(request).setStatus(own, Number(request.form.status) as LiveStatus)
}

export default {
  routes: {
    'GET live-mylist-{page}.html': (request): MyLiveList => {
      const { seconds, lives } = studioAsked(request)
      const list = pageOf(lives, request.keys.page, PAGE).map((own) => ({
        unique_key: own.live.key,
        title: own.live.title,
        start_time: own.live.start,
        duration: minutesOf(own),
        category_name: own.live.company ?? null,
        status: own.live.status,
      }))
      return { info: { times: seconds }, list }
    },
    'POST live-create.html': (request) => {
      const studio = studioAsked(request)
      refuseFirst([studio.openLive, 108], [studio.seconds <= 0, 1904])
      // The form is read before the live is made, so that a refused one leaves no live behind,
      // which would count as open and block the next try.
      const write = readForm(request.form)
      save(request, studio.create(request.form.title), write)
    },
    'GET live-edit-info-{key}.html': (request): LiveInfo => {
      const own = studioAsked(request).liveOf(request.keys.key)
      const { cover, start, isHidden, embed } = own.live
      const vod_url = embed && withFiles(embed, request.origins)
      return { ...commonOf(own), cover, start_time: start, show: isHidden ? 0 : 1, desc: own.desc, vod_url }
    },
    'POST live-edit-{key}.html': (request) => {
      const own = studioAsked(request).liveOf(request.keys.key)
      // A banned live takes new texts only with status 3, and `save` leaves it banned all the
      // same.
      refuseFirst([own.live.status === 4 && request.form.status !== '3', 1919])
      save(request, own, (own.isClosed ? readClosedForm : readForm)(request.form))
    },
    'GET live-info-{key}.html': (request): LivePushInfo => {
      const studio = studioAsked(request)
      const own = studio.liveOf(request.keys.key)
      const address = pushAddressOf(own)
      return {
        ...commonOf(own),
        ...address,
        push_address: address.push_url + address.push_query,
        duration: minutesOf(own),
        surplus_times: minutesOf(studio),
      }
    },
    'POST live-close-{key}.html': (request) => {
      const studio = studioAsked(request)
      const own = studio.liveOf(request.keys.key)
      refuseFirst([own.isClosed, 1903])
      studio.close(own)
    },

    'GET live-timerlist.html': (): LiveTimerList => ({
      desc: '<p>直播时长<b>长期有效</b>，按实际推流时间扣除。</p><p>支付成功后立即到账，套餐越大越优惠。</p>',
      list: packages.map(({ minutes, ...offer }) => ({
        ...offer,
        price: `${offer.amount / minutes}元/分钟`,
      })),
    }),
    'POST live-timer.html': ({ sample, user, form }) => {
      checkAccepted(user)
      const offer = found(
        packages.find(({ id }) => id === Number(form.id)),
        108,
      )
      const name = `购买直播时长：${offer.name}`
      // The studio is looked up again on payment, which settles a running push, so that the
      // record's `before` tells the minutes left at that moment.
      const onPaid = () => studioOf(sample, user).addTime(offer.minutes, name)
      return paymentDataOf(placeOrder(sample, user, { name, cents: offer.amount * 100, onPaid }))
    },
    'GET live-plus-{page}.html': (request) => pageOf(studioAsked(request).recharges, request.keys.page, PAGE),
    'GET live-reduce-{page}.html': (request) =>
      pageOf(studioAsked(request).expenses, request.keys.page, PAGE),
  },
  scenes: {
    我的直播: {
      'encoder starts': {
        label: '开始推流',
        play(sample, user) {
          const studio = user && studioOf(sample, user)
          const own = studio?.openLive
          if (!own) return '当前账号没有未关闭的直播'
          if (own.live.status === 4) return '直播已封禁，无法推流'
          if (studio.seconds <= 0) return '直播剩余时长不足'
          studio.startPush(own)
          return `${own.live.title}：正在推流`
        },
      },
      'encoder stops': {
        label: '停止推流',
        play(sample, user) {
          const record = user && studioOf(sample, user).stopPush()
          return record ? `${record.title}：推流${record.duration}秒` : '当前账号没有在推流'
        },
      },
    },
  },
} satisfies Feature
