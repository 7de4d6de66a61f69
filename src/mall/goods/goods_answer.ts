/*
 * Ties a page's goods key to the answer fetched for it, so that one event can renew the goods or
 * switch to others.
 */
import { runtime } from '@/runtime'
import { useAnswer, type AnswerOptions } from '@/widgets/answers/answer'
import { ref } from 'vue'
import type { GoodsDetailAnswer } from './goods_details'

/** The goods of a page, asked for again at `RefreshMallDetails`. */
export function useGoodsAnswer(
  GoodsId: string,
  path: (key: string) => string,
  options?: AnswerOptions<GoodsDetailAnswer>,
) {
  const key = ref(GoodsId)
  const detail = useAnswer<GoodsDetailAnswer>(() => path(encodeURIComponent(key.value)), {
    ...options,
    expect: ['goods'],
    ofUser: true,
  })
  runtime.on('RefreshMallDetails', (given) => {
    // The key is set before `renew`, whose path is built from it; a missing or empty one keeps the
    // present goods.
    key.value = given?.GoodsId || key.value
    void detail.renew()
  })
  return { key, detail }
}
