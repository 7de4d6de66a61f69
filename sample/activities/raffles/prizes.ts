/*
 * Keeps the prizes each user has won and leads goods through their claim. givePrize pays cash,
 * coupons and tickets at once and adds an entry; goods sent by courier go from awaitsAddress
 * through awaitsIssue to issued, and goods handed over on site from awaitsReceipt to issued. The
 * routes change the entries of prizesOf in place, so the lists, the details and the count in
 * `records` agree.
 */
import { PrizeStatus, type ListedPrize, type PrizeDetail } from '../../../src/activities/raffles/prizes'
import { woxGetAddressText } from '../../../src/widgets/places/region_tables'
import { addressesOf } from '../../account/personal'
import { hasPast, type User } from '../../account/users'
import { Failure, keptForUser, type Feature } from '../../feature'
import { DAY, found, pageOf } from '../../kit'
import type { Sample } from '../../sample'
import { couponOffer, giveCoupon } from '../../wallet/coupons'
import { book, centsOf } from '../../wallet/ledger'
import { daysFromNow } from '../../world'
import type { PlannedPrize } from './plans'
import { giveRaffleTicket } from './tickets'

export type Reward = Pick<PlannedPrize, 'name' | 'category' | 'amount' | 'express'>
export type WonPrize = ListedPrize & PrizeDetail & { raffle?: string }

const COURIER = '样例速运 YL2608001234'

/** The latest first. */
export const prizesOf = keptForUser((user): WonPrize[] => {
  if (!hasPast(user)) return []
  const { data } = user
  // `more` is spread last, so it can replace a default, as the coupon does with type 3.
  const past = (key: string, name: string, status: number, days: number, more?: Partial<WonPrize>) => ({
    key,
    name,
    status,
    time: daysFromNow(-days),
    type: 1,
    raffle: 'autumn',
    get_desc: '秋赛庆功转盘',
    ...more,
  })
  return [
    past('old4', '防溅饮水器', PrizeStatus.awaitsAddress, 31.2, { need_express: true }),
    past('old3', '协会纪念徽章', PrizeStatus.awaitsReceipt, 33.6),
    past('old2', '5元优惠券', PrizeStatus.issued, 40.1, { type: 3 }),
    past('old1', '手工藤编运输笼', PrizeStatus.issued, 52.4, {
      need_express: true,
      receive_name: data.name,
      receive_tel: data.tel,
      receive_address: data.address,
      express_info: COURIER,
    }),
  ]
})

/** Pays cash, a coupon or a ticket at once; goods wait for their claim. */
export function givePrize(
  sample: Sample,
  user: User,
  reward: Reward,
  get_desc: string,
  raffle?: string,
  ticketFor?: string,
) {
  const { name, category, amount = 0, express } = reward
  const prizes = prizesOf(user)
  // The list only grows, so its length numbers the keys: a user with the four past prizes gets jp5
  // first.
  const key = `jp${prizes.length + 1}`
  if (category === 2) book(sample, user, centsOf(amount), `${get_desc}奖励`)
  if (category === 3) giveCoupon(sample, user, couponOffer(`prize${key}`, amount, 99))
  // Without `ticketFor` the default of giveRaffleTicket applies, a ticket for 'wheel'.
  if (category === 4) giveRaffleTicket(sample, user, ticketFor)
  const claim = express ? PrizeStatus.awaitsAddress : PrizeStatus.awaitsReceipt
  const status = category === 1 ? claim : PrizeStatus.issued
  prizes.unshift({
    key,
    name,
    status,
    time: sample.clock.now(),
    type: category,
    need_express: express,
    get_desc,
    raffle,
  })
  return key
}

const prizeOf = (user: User, key?: string) =>
  found(
    prizesOf(user).find((prize) => prize.key === key),
    4000,
  )

/**
 * A prize whose address is given is no longer counted, since the user has nothing left to do for
 * it.
 */
const isUnclaimed = ({ status }: WonPrize) =>
  status === PrizeStatus.awaitsAddress || status === PrizeStatus.awaitsReceipt

export default {
  records: (user) => ({ activity: { prize: prizesOf(user).filter(isUnclaimed).length } }),
  routes: {
    'POST my-prize-{page}.html': ({ user, keys, form }): ListedPrize[] => {
      const prizes = prizesOf(user).filter(({ raffle }) => !form.key || raffle === form.key)
      // Cut down to the four listed fields, so the receiver's address stays out of the list.
      return pageOf(prizes, keys.page, 20).map(({ key, name, status, time }) => ({ key, name, status, time }))
    },

    'GET prize-detail-{key}.html': ({ user, keys }): PrizeDetail => prizeOf(user, keys.key),

    'POST prize-confirm-{key}.html': ({ user, keys }) => {
      const prize = prizeOf(user, keys.key)
      if (prize.type !== 1 || prize.need_express) throw new Failure(4002)
      if (prize.status !== PrizeStatus.awaitsReceipt) throw new Failure(4003)
      prize.status = PrizeStatus.issued
    },

    'POST prize-improve-{key}.html': ({ sample, user, keys, form }) => {
      const prize = prizeOf(user, keys.key)
      if (!prize.need_express) throw new Failure(4001)
      // Lets an address be given once, which also keeps the delivery below from being scheduled
      // twice.
      if (prize.status !== PrizeStatus.awaitsAddress) throw new Failure(4004)
      const { addressee, tel, state, city, region, address } = found(
        addressesOf(user).find(({ id }) => `${id}` === form.address),
        388,
      )
      // Copied as text into the prize, so a later edit of the address book leaves it alone.
      Object.assign(prize, {
        status: PrizeStatus.awaitsIssue,
        receive_name: addressee,
        receive_tel: tel,
        receive_address: woxGetAddressText(1, state, city, region) + address,
      })
      // A day on the sample's clock completes the delivery on this same object, so prizesOf shows
      // it without a new lookup.
      sample.clock.after(DAY, () =>
        Object.assign(prize, { status: PrizeStatus.issued, express_info: COURIER }),
      )
    },
  },
} satisfies Feature
