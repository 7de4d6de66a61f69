import { oncePerPage } from '@/core/in_sight'
import { runtime } from '@/runtime'
import { shallowReactive } from 'vue'

/** How many like the articles that the user has just liked: no page loads again for a like. */
export const useLikes = oncePerPage(() => {
  const likes = shallowReactive(new Map<string, number>())
  runtime.on('ArticleLiked', ({ unique_key, praise }) => void likes.set(unique_key, praise))
  runtime.on('UpdateLoginState', () => likes.clear())
  return likes
})

export function tellOfLike(unique_key: string, praise: number) {
  for (const window of runtime.windows.all()) window.fire('ArticleLiked', { unique_key, praise })
}
