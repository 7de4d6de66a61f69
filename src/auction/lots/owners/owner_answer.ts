import { runtime } from '@/runtime'
import { useAnswer } from '@/widgets/answers/answer'
import type { DoveOwnerRecord, OwnerRaceEntries } from './owner_records'
import type { OwnerRequest } from './pages'

/** Both ask only with `load`, and show nothing of the owner that was asked for before. */
export const useOwner = (asked: () => OwnerRequest) =>
  useAnswer<{ info?: DoveOwnerRecord | null }>(
    () => `market-subject-dove-user-info-${encodeURIComponent(asked().unique_key)}.html`,
    { method: 'POST', body: () => ({ keyword: asked().OwnerName }), auto: false },
  )

export const useRaceEntries = (key: () => string) =>
  useAnswer<OwnerRaceEntries>(() => `market-subject-dove-user-race-${encodeURIComponent(key())}.html`, {
    method: 'POST',
    auto: false,
  })

/** The sheets keep their height while an answer comes. */
export const usualHeight = () => Math.round(runtime.device.screen().height * 0.7)
