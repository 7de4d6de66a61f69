import type { FormFields } from '@/core/exchange'
import { post, reportFailure, type Failure } from '@/core/server'
import { ref, shallowRef } from 'vue'
import type { SearchResultItem } from '../hits/vexa_search_result'
import { useResultsPage } from '../results_page'
import type { HitGroup } from './groups'

export interface Found {
  keyword: string
  groups: HitGroup[]
}

interface Options {
  path: string | undefined
  /** Sent after the keyword. */
  fields?: FormFields
  groupsOf(hits: SearchResultItem[]): HitGroup[]
  /** The page shows the failure of a search where there are no earlier hits. */
  showsFailure?: boolean
}

/** A search that comes in one answer. What was found stays until the latest search has found something else. */
export function useGroupedSearch({ path, fields, groupsOf, showsFailure }: Options) {
  const found = shallowRef<Found>()
  const searching = ref(false)
  const failure = shallowRef<Failure>()
  let latest = 0
  useResultsPage(() => found.value?.groups.flatMap(({ hits }) => hits) ?? [])

  /** Gives what it has found, unless it has failed or been overtaken. */
  async function onSendSearchReq(keyword: string): Promise<Found | undefined> {
    const turn = ++latest
    if (!keyword) found.value = undefined
    searching.value = Boolean(keyword && path)
    failure.value = undefined
    if (!keyword || !path) return

    const options = { expect: 'list', silent: true, changes: false } as const
    const reply = await post<(SearchResultItem | null)[]>(path, { keyword, ...fields }, options)
    if (turn !== latest) return
    searching.value = false
    if (!reply.ok) {
      if (showsFailure && !found.value) failure.value = reply
      else reportFailure(reply)
      return
    }
    found.value = { keyword, groups: groupsOf(reply.data.filter((hit) => hit != null)) }
    return found.value
  }

  return { found, searching, failure, onSendSearchReq }
}
