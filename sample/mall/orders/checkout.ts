/** The order under confirmation: each user has one, until it is placed or another is begun. */
import type { ConfirmOrder } from '../../../src/mall/orders/confirm/confirm_order'
import type { GiftChoiceList } from '../../../src/mall/orders/confirm/gift_choice'
import type { User } from '../../account/users'
import { addBid, lotOf, statusOf, type Bid, type Lot } from '../../auction/house'
import { Failure, keptForUser, type Feature, type SampleRequest } from '../../feature'
import { found, MINUTE } from '../../kit'
import type { Sample } from '../../sample'
import { yuanOf, yuanText } from '../../wallet/ledger'
import { articleOf, cartOf, stockOf, type Article } from '../catalogue'
import { giftCountOf, giftsOf, orderStatusOf } from '../terms'
import {
  articleLine,
  basketOf,
  billOf,
  checkShipping,
  isUndeliverable,
  lotLine,
  postageOf,
  sum,
  withChoices,
  type Basket,
  type Line,
} from './baskets'
import { checkCount, wantedArticle } from './cart'
import { addressFields, couponLists } from './order_records'
import { placeMallOrder } from './orders'

/**
 * The basket is replaced or changed at each step of the confirmation, while the two optional
 * fields record how far the order has come.
 */
interface Draft {
  basket: Basket
  isFromCart: boolean
  /** The total of the last answer; no other is charged. */
  shown?: number
  /** Once it has been placed. */
  orderKey?: string
}

/** What other parts of the association do when a user goes to buy an article at once. */
export const buyListeners: ((sample: Sample, user: User, article: Article) => void)[] = []

const draftOf = keptForUser(() => ({}) as { draft?: Draft })

function openDraft(user: User) {
  const { draft } = draftOf(user)
  // A draft that has been placed counts as none, so its basket can no longer be changed and the
  // request ends with 373.
  return found(draft?.orderKey ? undefined : draft, 373)
}

const lineOf = ({ lines }: Basket, key?: string) =>
  found(
    lines.find((line) => line.key === key),
    1101,
  )
/**
 * Stock and limits belong to articles, so a lot has nothing to report and gives 0.
 */
const statusOfLine = (user: User, { article, count }: Line) =>
  article ? orderStatusOf(user, article, count) : 0
/**
 * Gifts are granted for each piece: an article with 2 gifts, ordered 3 times, allows 6.
 */
const allowedGifts = ({ article, count }: Line) => (article ? giftCountOf(article) * count : 0)
const chosenGifts = ({ gifts = [] }: Line) => sum(gifts, ({ count }) => count)

/**
 * Works out the bill, notes its total in the draft and answers with the whole order. Handlers that
 * change the draft must answer through here, or the noted total falls behind and placing the order
 * is refused.
 */
function shown(sample: Sample, draft: Draft): ConfirmOrder {
  const { basket } = draft
  const bill = billOf(sample, basket)
  draft.shown = bill.cents
  return {
    total: yuanText(bill.cents),
    address: basket.address && { id: basket.address.id, ...addressFields(basket) },
    // As the server sends some lists: a record with numbers for keys.
    coupon: { ...couponLists(bill) },
    product: basket.lines.map((line) => ({
      unique_key: line.key,
      seller_key: line.seller.key,
      seller: line.seller.name,
      name: line.name,
      icon: line.icon,
      sale_type: line.saleType,
      sale_price: yuanText(line.cents),
      buy_count: line.count,
      status: statusOfLine(basket.user, line),
      postage_type: line.postage,
      postage: yuanOf(postageOf(line)),
      transport: line.transports,
      freight_unable: isUndeliverable(basket, line),
      gift: allowedGifts(line)
        ? {
            num: allowedGifts(line) / line.count,
            select_num: chosenGifts(line),
            success: Boolean(line.gifts),
            list: line.gifts?.map(({ article }) => ({ icon: article.pictures[0] })),
          }
        : [],
    })),
  }
}

/**
 * Overwrites any earlier draft of this user, placed or not. The assignment is also the value
 * passed on, so the draft shown is the one that is kept.
 */
const begin = ({ sample, user }: SampleRequest, lines: Line[], isFromCart = false) =>
  shown(sample, (draftOf(user).draft = { basket: basketOf(user, lines), isFromCart }))

/**
 * Used when the order is begun and again when the lot is bought, since the auction goes on in
 * between. Exactly ten minutes before the end is still in time; a lot without a fixed price ends
 * with 1101.
 */
function checkFixedPrice(sample: Sample, user: User, lot: Lot) {
  const now = sample.clock.now()
  if (user.data.ass_manager) throw new Failure(1117)
  if (user.data.account === lot.seller.owner) throw new Failure(1115)
  if (statusOf(lot, now) === 1) throw new Failure(1121)
  if (lot.closed) throw new Failure(1122)
  if (lot.end - now < 10 * MINUTE) throw new Failure(1114)
  return found(lot.fixedPrice, 1101)
}

function buyLot(sample: Sample, user: User, key: string) {
  const lot = lotOf(sample, key)!
  const { tel, icon, account } = user.data
  // The price is checked while the bid is being built, so a refusal comes before anything has been
  // added to the lot. The name keeps the first three digits of the phone number and hides the next
  // four.
  const bid: Bid = {
    price: checkFixedPrice(sample, user, lot),
    time: sample.clock.now(),
    name: tel.replace(/^(\d{3})\d{4}/, '$1****'),
    icon,
  }
  // Named only after the close, which would otherwise hold a deposit and make an order of its own.
  addBid(sample, lot, bid)
  bid.account = account
}

export default {
  routes: {
    'POST buy.html': (request) => {
      const { sample, user, form } = request
      const unique_key = form.product?.[0]
      const article = wantedArticle(request, unique_key)
      if (article) {
        // The listeners run before the draft is begun, and only for an article bought at once; an
        // order from the cart doesn't call them.
        for (const listener of buyListeners) listener(sample, user, article)
        // The count is at least 1: "0", "-2" and "abc" all give 1, and "3.7" gives 3.
        return begin(request, [articleLine(sample, article, Math.max(1, parseInt(form.count) || 1))])
      }
      const lot = lotOf(sample, unique_key)
      // A key that is neither article nor lot gets an ordinary answer with a status, not a
      // failure, and no draft is begun.
      if (!lot) return { product: [{ unique_key, status: 4 }] }
      return begin(request, [{ ...lotLine(lot, checkFixedPrice(sample, user, lot)), lot }])
    },

    'POST order-confirm.html': (request) => {
      const { sample, user, form } = request
      // The counts come from the cart and not from the form, so each key must be an article that
      // is in the cart. The flag passed below lets the placing remove these rows later.
      const lines = found<string[]>(form.product, 1101).map((key) =>
        articleLine(sample, found(articleOf(sample, key), 1101), found(cartOf(user).get(key), 1106)),
      )
      return begin(request, lines, true)
    },

    'POST order-confirm-take-{key}.html': ({ sample, user, keys, form }) => {
      const draft = openDraft(user)
      const basket = withChoices(draft.basket, form)
      const line = lineOf(basket, keys.key)
      if (Number(form.count)) {
        // The form's count is a change, not a new total. The line is a copy made by withChoices,
        // so when checkCount refuses, the draft still has the old count. A lot has no article and
        // is refused with 391.
        line.count += Number(form.count)
        checkCount(user, found(line.article, 391), line.count)
        // The number of gifts allowed follows the count, so an earlier choice no longer fits and
        // has to be made again.
        line.gifts = undefined
      }
      draft.basket = basket
      return shown(sample, draft)
    },

    'POST trade-gift-get-{key}.html': ({ sample, user, keys }): GiftChoiceList => {
      // The status below is true only when a choice has been saved and is still short of what is
      // allowed.
      const line = lineOf(openDraft(user).basket, keys.key)
      return {
        list: giftsOf(sample, found(line.article, 5401)).map((article) => ({
          key: article.key,
          name: article.name,
          icon: article.pictures[0],
          surplus: stockOf(article),
          num: line.gifts?.find((gift) => gift.article === article)?.count ?? 0,
        })),
        all_num: allowedGifts(line),
        select_num: chosenGifts(line),
        status: Boolean(line.gifts) && chosenGifts(line) < allowedGifts(line),
      }
    },

    'POST trade-gift-save-{key}.html': ({ sample, user, keys, form }) => {
      const draft = openDraft(user)
      const line = lineOf(draft.basket, keys.key)
      const offered = giftsOf(sample, found(line.article, 5401))
      // Every key must be among the gifts offered for this line's article; any other ends the
      // request with 5408.
      const gifts = Object.entries(form.num ?? {}).map(([key, count]) => ({
        article: found(
          offered.find((article) => article.key === key),
          5408,
        ),
        count: Number(count),
      }))
      if (gifts.some(({ count }) => !(count > 0))) throw new Failure(5403)
      if (gifts.some(({ article, count }) => count > stockOf(article))) throw new Failure(5404)
      // With 6 allowed, choosing 4 leaves 2 missing, which passes only when the form's status is
      // '1'. Choosing 7 gives -1 and is refused in any case.
      const missing = allowedGifts(line) - chosenGifts({ ...line, gifts })
      if (missing < 0 || (missing > 0 && form.status !== '1')) throw new Failure(5405)
      // Saved only after all the checks. An empty list also counts as a choice, unlike undefined,
      // which stops the placing.
      line.gifts = gifts
      return shown(sample, draft)
    },

    // A request that is repeated after a lost answer gets the order that the first one has placed.
    'POST trade.html': ({ sample, user }) => {
      // Read directly and not through openDraft, which would refuse a placed draft before its key
      // could be given back.
      const draft = found(draftOf(user).draft, 373)
      if (draft.orderKey) return { unique_key: draft.orderKey }
      const { basket } = draft
      // An article may have run out or reached its limit since it was shown. The answer is then
      // empty, and nothing has been placed or removed.
      if (basket.lines.some((line) => statusOfLine(user, line))) return {}
      checkShipping(basket)
      if (basket.lines.some((line) => allowedGifts(line) && !line.gifts)) throw new Failure(5402)
      const bill = billOf(sample, basket)
      // The bill is worked out anew, with the coupons usable at this moment, so the total may
      // differ from the one shown. The user must then see the new total before paying it.
      if (bill.cents !== draft.shown) throw new Failure(2600)
      // Lots are bought before the order is placed, because buyLot may still refuse, and then no
      // order is left behind.
      for (const { key, lot } of basket.lines) {
        if (lot) buyLot(sample, user, key)
        if (draft.isFromCart) cartOf(user).delete(key)
      }
      // The key is noted in the draft in the same step, which closes it to changes and lets a
      // repeated request find it.
      return { unique_key: (draft.orderKey = placeMallOrder(sample, basket, bill).payment.key) }
    },
  },
} satisfies Feature
