/** The coupon centre, redemption codes and the user's own coupons. */
import type { MyCouponsPage } from '../../src/mall/coupons/my_coupons'
import { Failure, kept, type Feature, type SampleRequest } from '../feature'
import { found, pageOf, times } from '../kit'
import {
  checkClaim,
  codeCoupon,
  couponsOf,
  couponStateOf,
  giveCoupon,
  heldCouponsOf,
  shownCoupon,
  shownHeldCoupon,
} from '../wallet/coupons'
import { PAGE_SIZE } from './records'

/**
 * Sets the order of the sections on the home page. The same words are the fields of its answer and
 * the `class` in the address of the paged list, so they must agree with what `classOf` returns.
 */
const CLASSES = ['all', 'dove', 'footring', 'drug', 'foodstuff', 'tool', 'other']
/** By `product_type`. */
const classOf = (type: number) =>
  ['all', 'footring', 'foodstuff', 'drug', 'tool', 'other', 'other', 'dove', 'footring', 'footring'][type] ??
  'other'

/**
 * A coupon falls in exactly one class. `all` therefore holds those with product type 0, not the
 * sum of the other classes. A coupon is still offered in the second in which it ends.
 */
const offered = ({ sample, session }: SampleRequest, wanted?: string) =>
  couponsOf(sample)
    .filter(
      ({ product_type, end_time }) =>
        classOf(Number(product_type)) === wanted && end_time >= sample.clock.now(),
    )
    .map((offer) => shownCoupon(offer, sample.findUser(session.account)))

/** Each can be redeemed once. */
export const unusedCodesOf = kept(() => new Set(times(20, (index) => `VEXA${1001 + index}`)))

export default {
  scenes: {
    优惠券: {
      couponCode: {
        label: '给我一个兑换码',
        // Only reads the code, so the same one comes back until it has been redeemed.
        play: (sample) => [...unusedCodesOf(sample)][0] ?? '兑换码已用完',
      },
    },
  },
  routes: {
    'GET market-coupon-home.html': (request) => {
      // Shows at most three coupons for each class and leaves out classes that have none.
      const sections = CLASSES.map((key) => [key, offered(request, key).slice(0, 3)] as const).filter(
        ([, coupons]) => coupons.length,
      )
      return { sort: sections.map(([key]) => key), ...Object.fromEntries(sections) }
    },

    'GET market-coupon-{class}-{page}.html': (request) =>
      pageOf(offered(request, request.keys.class), request.keys.page, PAGE_SIZE),

    'POST coupon-code-recevie.html': ({ sample, user, form }) => {
      if (!unusedCodesOf(sample).has(form.code)) throw new Failure(2601)
      // Stands before the delete, so that a claim refused here by a failure leaves the code
      // unused.
      checkClaim(sample, user, codeCoupon)
      unusedCodesOf(sample).delete(form.code)
      return shownHeldCoupon(giveCoupon(sample, user, codeCoupon))
    },

    'GET my-coupon-{state:allow|used|invalid}-{page}.html': ({ sample, user, keys }): MyCouponsPage => {
      // States are worked out at the time of the request. The counts below cover all held coupons
      // of a state, not just the page.
      const held = (state?: string) =>
        heldCouponsOf(user).filter((one) => couponStateOf(sample, one) === state)
      return {
        list: pageOf(held(keys.state), keys.page, PAGE_SIZE).map(shownHeldCoupon),
        info: { allow: held('allow').length, used: held('used').length, invalid: held('invalid').length },
      }
    },

    'POST coupon-del.html': ({ user, form }) => {
      // Finds every coupon before any is marked, so one unknown key gives 2600 and deletes
      // nothing. A form without keys does nothing.
      const named = Object.values<string>(form.key ?? []).map((key) =>
        found(
          heldCouponsOf(user).find(({ record_key }) => record_key === key),
          2600,
        ),
      )
      for (const held of named) held.isDeleted = true
    },
  },
} satisfies Feature
