import { useAnswer } from '@/widgets/answers/answer'
import { watchSyncEffect } from 'vue'
import type { RecordedRingLists } from './pages'

export const MOST_RECORDED = 200
export const MOST_IN_BATCH = 20

export function useRecordedRings(onCount?: (count: number) => void) {
  const answer = useAnswer<RecordedRingLists>('record-footring.html', {
    expect: (data) => data && typeof data === 'object',
    onAnswer: (lists) => onCount?.(countOf(lists)),
  })
  // Without any ring the server sends an empty list, which is no reason for an empty view.
  watchSyncEffect(() => Array.isArray(answer.data) && (answer.data = {}))
  return answer
}

export const countOf = (lists: RecordedRingLists = {}) =>
  Object.values(lists).reduce((sum, rings) => sum + (rings?.length ?? 0), 0)
