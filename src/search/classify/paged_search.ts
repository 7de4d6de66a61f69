import type { FormFields } from '@/core/exchange'
import { usePagedList, type PagedList } from '@/widgets/lists/paged_list'
import { ref, type Ref } from 'vue'
import type { SearchResultItem } from '../hits/vexa_search_result'
import { useResultsPage } from '../results_page'

interface Options {
  path(page: number): string | undefined
  /** Sent after the keyword. */
  fields?: FormFields
  /** The member of an answer that holds the hits, when the answer is not their list. */
  items?: string
  /** With one of these the search starts at once. The region counts while there is no keyword. */
  Keyword?: string
  State?: string
}

export interface PagedSearch {
  list: PagedList<SearchResultItem>
  keyword: Ref<string>
  /** Starts at the first page, also for the same keyword. */
  onSendSearchReq(keyword?: string): void
}

export function usePagedSearch({ path, fields, items, Keyword, State }: Options): PagedSearch {
  const keyword = ref('')
  const list = usePagedList<SearchResultItem>({
    method: 'POST',
    path: ({ page }) => (keyword.value || State ? path(page) : undefined),
    body: () => ({ ...(keyword.value ? { keyword: keyword.value } : { state: State }), ...fields }),
    items,
    expect: 'any',
    auto: false,
  })
  useResultsPage(() => list.items.value)

  function onSendSearchReq(word?: string) {
    keyword.value = word ?? ''
    void list.loadHome()
  }
  onSendSearchReq(Keyword)
  return { list, keyword, onSendSearchReq }
}
