/*
 * Shows and changes a user's cart, and holds the checks that ordering uses as well. The cart maps
 * an article's key to a count and nothing more, so prices, stock and status are worked out afresh
 * each time it is shown. A larger count has to pass the check before it is written.
 */
import type { CartAnswer } from '../../../src/mall/orders/cart/cart'
import type { User } from '../../account/users'
import { Failure, type Feature, type SampleRequest } from '../../feature'
import { found } from '../../kit'
import { centsOf, yuanOf, yuanText } from '../../wallet/ledger'
import { articleOf, cartOf, priceNow, stockOf, type Article } from '../catalogue'
import { orderStatusOf } from '../terms'

/** The result codes by `orderStatusOf`. */
const REFUSALS = [0, 391, 1105, 393, 1101, 1118]

/**
 * An unknown key gives undefined instead of a refusal, because the checkout goes on to look for a
 * lot under it. Sellers can't order their own articles.
 */
export function wantedArticle({ sample, user }: SampleRequest, key: string) {
  const article = articleOf(sample, key)
  if (article?.seller.owner === user.data.account) throw new Failure(1115)
  return article
}

/** Ends the request unless the user may have so many. */
export function checkCount(user: User, article: Article, count: number) {
  // Written this way round so that NaN, from a count that isn't a number, is refused as well.
  if (!(count > 0)) throw new Failure(1103)
  const status = orderStatusOf(user, article, count)
  if (status) throw new Failure(REFUSALS[status]!)
}

function shownCart({ sample, user }: SampleRequest): CartAnswer {
  const product = [...cartOf(user)].map(([key, count]) => {
    const article = articleOf(sample, key)!
    // The row's total is multiplied in cents and converted afterwards, which keeps fractions of a
    // yuan from adding rounding errors.
    const cents = centsOf(priceNow(sample, article))
    return {
      unique_key: key,
      seller: article.seller.name,
      icon: article.pictures[0],
      name: article.name,
      ...article.ringRange,
      sale_price: yuanText(cents),
      buy_count: count,
      price: yuanOf(cents * count),
      surplus: stockOf(article),
      status: orderStatusOf(user, article, count),
    }
  })
  return product.length ? { product } : {}
}

export default {
  routes: {
    'GET cart.html': shownCart,

    'POST cart-take-y.html': (request) => {
      const { user, form } = request
      const article = found(wantedArticle(request, form.key?.[0]), 1101)
      // The check gets the new total, not the addition: with 2 in the cart and 3 more, it is asked
      // about 5.
      const count = (cartOf(user).get(article.key) ?? 0) + Number(form.count)
      checkCount(user, article, count)
      cartOf(user).set(article.key, count)
      return { count: cartOf(user).size }
    },

    'POST cart-take-n.html': (request) => {
      const { sample, user, form } = request
      const cart = cartOf(user)
      // A change, up or down. Zero, or no number at all, removes the rows instead.
      const by = Number(form.count)
      for (const key of found<string[]>(form.key, 1106)) {
        if (!by) {
          cart.delete(key)
          continue
        }
        // A row of 2 lowered by 2 would come to 0; that goes to checkCount, which refuses it with
        // 1103, so rows vanish only by removal.
        const count = found(cart.get(key), 1106) + by
        // A row of too many can always be lowered.
        if (by > 0 || count < 1) checkCount(user, articleOf(sample, key)!, count)
        cart.set(key, count)
      }
      return shownCart(request)
    },
  },
} satisfies Feature
