/** The terms on which an article is sold, which its page shows and its orders obey. */
import type { User } from '../account/users'
import { keptForUser } from '../feature'
import type { Sample } from '../sample'
import { personOf, type Seller } from '../world'
import { articlesOf, GOODS_TYPES, statusOfArticle, stockOf, type Article } from './catalogue'

export interface Transport {
  /** 1 by road, 3 by air, 4 picked up, 6 express. */
  type: number
  /** Yuan. */
  price: number
  tel?: string
  address?: string
}

/** How many of each article a user has ordered, by its key; orders keep it, together with the article's `sold`. */
export const boughtOf = keptForUser(() => new Map<string, number>())

export const premisesOf = ({ owner, province, name }: Seller) => ({
  tel: personOf(owner).phone,
  address: `${province}信鸽文化产业园 ${name}`,
})

/** The ways that a buyer chooses from. Other articles at the seller's rate cost `expressPostage`. */
export const transportsOf = ({ postage, bird, seller }: Article): Transport[] =>
  postage === 3 && bird
    ? [
        { type: 1, price: 60 },
        { type: 3, price: 180 },
        { type: 4, price: 0, ...premisesOf(seller) },
      ]
    : []

/** Yuan. */
export const expressPostage = (count: number) => 8 + 2 * (count - 1)

/** Feed and health products with a number that ends in 1 or 2 come with so many gifts each. */
export const giftCountOf = ({ key, type }: Article) =>
  [GOODS_TYPES.feed, GOODS_TYPES.health].includes(type) ? Number(key.match(/[12]$/)?.[0] ?? 0) : 0

/** What the buyer chooses them from. */
export const giftsOf = (sample: Sample, article: Article) =>
  giftCountOf(article)
    ? articlesOf(sample)
        .filter(({ type, price }) => type === GOODS_TYPES.tools && price < 40)
        .slice(0, 3)
    : []

/** 0 can be ordered, 1 too few in stock, 2 sold out, 3 off sale, 4 unknown, 5 beyond the limit. */
export function orderStatusOf(user: User, article: Article | undefined, count: number) {
  if (!article) return 4
  if (statusOfArticle(article) !== 2) return statusOfArticle(article) === 5 ? 2 : 3
  if (count > stockOf(article)) return 1
  return article.limit && count + (boughtOf(user).get(article.key) ?? 0) > article.limit ? 5 : 0
}
