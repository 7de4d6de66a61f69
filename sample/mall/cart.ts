/*
 * Puts articles in the user's cart and checks them for direct purchase. Both routes ask
 * `orderStatusOf`, but the cart throws its refusal while buying returns the status.
 */
import { Failure, type Feature, type SampleRequest } from '../feature'
import { found } from '../kit'
import { articleOf, cartOf } from './catalogue'
import { orderStatusOf } from './terms'

/** The result codes by `orderStatusOf`. */
const REFUSALS = [0, 391, 1105, 393, 1101, 1118]

function wanted({ sample, user }: SampleRequest, key: string) {
  const article = articleOf(sample, key)
  // An unknown article passes as undefined, for the caller to handle.
  if (article?.seller.owner === user.data.account) throw new Failure(1115)
  return article
}

export default {
  routes: {
    'POST cart-take-y.html': (request) => {
      const { user, form } = request
      const article = found(wanted(request, form.key?.[0]), 1101)
      // Counts what the cart holds already: 2 there and 1 more are checked as 3, then stored as
      // the new count.
      const count = (cartOf(user).get(article.key) ?? 0) + Number(form.count)
      const status = orderStatusOf(user, article, count)
      if (status) throw new Failure(REFUSALS[status]!)
      cartOf(user).set(article.key, count)
      return { count: cartOf(user).size }
    },

    'POST buy.html': (request) => {
      const { user, form } = request
      const unique_key = form.product?.[0]
      const status = orderStatusOf(user, wanted(request, unique_key), Number(form.count))
      return { product: [{ unique_key, status }] }
    },
  },
} satisfies Feature
