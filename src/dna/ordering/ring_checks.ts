import { post } from '@/core/server'
import { reactive } from 'vue'
import { ringOf, type RingRow } from './rings'

export type RingChecks = ReturnType<typeof useRingChecks>

/** Asks which rings have been tested before. An answer belongs to its ring, not to the field where that was typed. */
export function useRingChecks(type: number | undefined) {
  const answers = reactive(new Map<string, boolean>())
  const underWay = new Map<string, Promise<void>>()
  const isKnown = (ring: string) => !type || !ring || answers.has(ring)

  async function ask(flag: string) {
    const reply = await post<{ result?: boolean }>(
      'genetesting-report-dna-exists.html',
      { flag, type },
      // A waiting dialog would come between the user and the next field.
      { expect: 'record', waiting: false, changes: false },
    )
    underWay.delete(flag)
    if (reply.ok) answers.set(flag, Boolean(reply.data.result))
  }

  async function count(row: RingRow, asksAgain: boolean) {
    const ring = ringOf(row)
    if (type && ring && !underWay.has(ring) && (asksAgain || !isKnown(ring))) underWay.set(ring, ask(ring))
    await underWay.get(ring)
    if (ringOf(row) === ring) row.counted = ring
  }

  return {
    isTested: (ring: string) => answers.get(ring) === true,
    onLeave: (row: RingRow) => count(row, true),
    /** Waits for the checks, repeats those that failed, and tells whether every ring's price is known. */
    async settle(rows: RingRow[]) {
      await Promise.all(rows.map((row) => count(row, false)))
      return rows.every((row) => isKnown(row.counted))
    },
  }
}
