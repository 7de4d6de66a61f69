import { runtime } from '@/runtime'
import { useLongPress } from '@/widgets/lists/long_press'
import { usePagedList, type PagedListOptions } from '@/widgets/lists/paged_list'
import { computed, ref, shallowRef } from 'vue'

export interface FollowAnswer<Row> {
  list?: Row[] | null
  recommend?: Row[] | null
}

/**
 * All that the user follows of a kind, and what the server recommends, in one answer. A refusal leaves them as they
 * were; without a network `offline` stands for both.
 */
export function useFollowLists<Row>(path: string, body?: PagedListOptions<Row, unknown>['body']) {
  const offline = ref(false)
  /** None before the first, nor from a loss of the network to the next. */
  const answer = shallowRef<FollowAnswer<Row>>()
  const list = usePagedList<Row, FollowAnswer<Row>>({
    method: 'POST',
    path: () => path,
    body,
    items: 'list',
    isLast: () => true,
    onAnswer(given) {
      answer.value = given
      offline.value = false
    },
  })
  const recommended = computed(() => answer.value?.recommend ?? [])
  const { closeMask } = useLongPress()

  function renew() {
    closeMask()
    if (!offline.value) return list.pulldownRefresh()
    offline.value = false
    return list.loadHome()
  }
  runtime.on('HttpConnectError', () => {
    answer.value = undefined
    offline.value = true
  })
  runtime.on('RefreshFollowInfo', () => list.state.loading || renew())

  return { list, answer, recommended, offline, renew }
}
