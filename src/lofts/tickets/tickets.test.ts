/*
 * Pins down how a scanned text becomes a ticket code and how the server's reply becomes a verdict.
 */
import type { Failure } from '@/core/server'
import { expect, test } from 'vitest'
import { ticketCodeOf, verdictOf } from './tickets'

// Paired quotes go first, then all up to the first "?". Without a "?" indexOf gives -1, so the
// slice starts at 0 and keeps the whole text.
test.each([
  ['https://vexa.example/t?A1', 'A1'],
  ['A1', 'A1'],
  ['"https://vexa.example/t?A1"', 'A1'],
  ['t?A1?b=2', 'A1?b=2'],
  ['"A"1"', 'A1"'],
])('the code in %s is %s', (text, code) => expect(ticketCodeOf(text)).toBe(code))

const refused = (code: number): Failure => ({ ok: false, kind: 'refused', code, text: '原因' })

// A lost or unusable reply may hide a success, so it must stay "unknown".
test.each<[Parameters<typeof verdictOf>[0], string, string]>([
  [refused(4809), 'failed', '验证失败！参赛券不存在或已使用'],
  [refused(4811), 'failed', '验证失败！参赛券不存在或已使用'],
  [refused(1603), 'failed', '验证失败！原因'],
  [{ ok: true, code: 0, data: null }, 'unknown', '记录'],
  [{ ok: false, kind: 'lost', text: '' }, 'unknown', '记录'],
  [{ ok: false, kind: 'unusable', text: '' }, 'unknown', '记录'],
])('only the server’s word against a ticket turns it away: %j', (reply, outcome, text) =>
  expect(verdictOf(reply)).toEqual({ outcome, text: expect.stringContaining(text) }),
)
