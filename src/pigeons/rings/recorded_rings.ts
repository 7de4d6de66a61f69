/*
 * Loads the recorded rings and reports their number with each answer, summed over all types.
 */
import { useAnswer } from '@/widgets/answers/answer'
import type { RecordedRingLists } from './pages'

export const MOST_RECORDED = 200
export const MOST_IN_BATCH = 20

export const useRecordedRings = (onCount?: (count: number) => void) =>
  useAnswer<RecordedRingLists>('record-footring.html', { onAnswer: (lists) => onCount?.(countOf(lists)) })

/**
 * Types without a list count as 0, as does an absent answer.
 */
export const countOf = (lists: RecordedRingLists = {}) =>
  Object.values(lists).reduce((sum, rings) => sum + (rings?.length ?? 0), 0)
