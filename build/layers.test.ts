/*
 * Checks faultOf against rows of an importing file, a specifier and whether that import is
 * allowed. Paths are only computed, never read, so a row may name files and folders that don't
 * exist.
 */
import { resolve } from 'node:path'
import { expect, test } from 'vitest'
import { faultOf } from './layers.mjs'

test.each([
  ['src/runtime/browser/phone.ts', '../../core/page', false],
  ['src/core/login.ts', '@/navigation/jump', false],
  ['src/navigation/jump.ts', '@/widgets/layout/TitleBar.vue', false],
  ['src/navigation/pages/wox_common_error.vue', '@/widgets/layout/TitleBar.vue', true],
  ['src/widgets/texts/NewsArticle.vue', '@/news/news_common', false],
  ['src/widgets/texts/RichText.vue', './pages/Reader.vue', false],
  ['src/news/news_feed.ts', '../../sample/world', false],
  ['src/shell/home/pages/home.vue', '@/mall/orders/order', true],
  ['src/shell/home/pages/home.vue', '@/mall/orders/pages', true],
  ['src/shell/home/pages/home.vue', '@/mall/orders/pages/order/OrderCard.vue', false],
  ['src/mall/orders/order.ts', '@/shell/home/home', false],
  ['src/mall/orders/order.ts', '@/races/match_common', false],
  ['src/new_feature/new.ts', '@/core/money', false],
  ['src/mall/cart/pages/cart.vue', '@/mall/orders/pages/order/OrderCard.vue', true],
  ['src/core/page.ts', '@/theme.css', true],
  ['sample/news/news.ts', '../../src/news/news_feed', true],
])('%s may import %s: %s', (file, specifier, isAllowed) => {
  // faultOf gives a message or undefined, so its negation is the permission. For
  // `src/core/login.ts` and `@/navigation/jump`, core has index 1 and navigation 2: 2 > 1 gives a
  // message, thus false. resolve() starts from the working directory, which must be the project's
  // root.
  expect(!faultOf(resolve(file), specifier)).toBe(isAllowed)
})
