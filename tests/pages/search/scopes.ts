/*
 * Holds the opening parameters of two search scopes, which the search tests and the tour spread
 * into pages.
 */
import type { GlobalSearch } from '@/navigation/openers/search'

export const hall = {
  SearchType: { people: '名人', pigeon: '铭鸽' },
  CateType: 'league',
  Year: 2026,
  BackColor: '#f5e7c9',
} satisfies GlobalSearch

export const mall = {
  SearchType: { product: '商品', subject: '拍卖专题', auction: '拍卖商品', exhibition: '名鸽展示' },
} satisfies GlobalSearch
