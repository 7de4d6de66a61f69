/*
 * Posts ring registrations, records, appeals and removals to a Sample built from three features,
 * and checks the codes that come back. `start` gives a fresh sample and a `post` that puts the
 * chosen account into a session, so one test can act as several fanciers.
 */
import { expect, test } from 'vitest'
import type { Form } from '../feature'
import { times } from '../kit'
import { Sample } from '../sample'
import appeals from './appeals'
import { checkCodeOf } from './certificates'
import doves from './doves'
import { loftOf } from './register'
import rings from './rings'

const [FIRST, SECOND, THIRD] = ['10026001', '10026002', '10026003']
const [REGISTERED, RECORDED] = ['2026-01-0012356', '2026-01-0230100']

function start() {
  const sample = new Sample([rings, appeals, doves])
  const post = (account: string, path: string, form: Form) =>
    sample.handle('POST', path, form, { ...sample.session(), account })!
  return { sample, post }
}

test.each([
  [{ number: '' }, 500],
  [{ number: '1234' }, 501],
  [{ captcha: '' }, 502],
  [{ captcha: '000000' }, 503],
  [{ number: '9000001' }, 504],
  [{}, 505],
  [{ type: '' }, 506],
  [{ type: '6' }, 507],
  [{ year: '2012' }, 508],
  [{ batch: '34' }, 509],
])('a registration with %o is refused with %i', (change, code) => {
  // The captcha fits REGISTERED and is not recomputed for a changed number, year or batch, so
  // those rows reach codes such as 504 and 508 only because the ring is judged before the captcha.
  // With `{}` the form is in order, and 505 comes from the ring being taken.
  const form = { type: '1', year: '2026', batch: '01', number: '0012356', captcha: checkCodeOf(REGISTERED) }
  expect(start().post(SECOND, 'footring-normal.html', { ...form, ...change }).code).toBe(code)
})

test('an account records twenty rings at a time, and two hundred in all', () => {
  const { post } = start()
  const record = (from: number, count: number) =>
    post(THIRD, 'footring-record.html', { footring: times(count, (index) => `2019-${from + index}`) }).code
  expect(record(10000, 21)).toBe(513)
  // The batches start at 10000, 10020 and so on up to 10180, so no ring comes twice. The code is
  // that of the whole request, not of a single ring.
  expect(times(10, (batch) => record(10000 + batch * 20, 20))).toEqual(times(10, () => 0))
  expect(record(20000, 1)).toBe(514)
})

test('a pigeon becomes invalid when another registers its ring, and stays so after an appeal without the code', () => {
  const { sample, post } = start()
  const appeal = () =>
    post(FIRST, 'appeal-submit.html', {
      footring: [RECORDED],
      captcha: ['000000'],
      evidence: ['data:image/jpeg;base64,'],
    }).code
  expect(appeal()).toBe(520)
  post(SECOND, 'footring-recorded.html', { footring: RECORDED, captcha: checkCodeOf(RECORDED) })
  expect([appeal(), appeal()]).toEqual([0, 521])
  sample.clock.advance(60)
  expect(loftOf(sample, FIRST).find(({ foot_ring }) => foot_ring === RECORDED)!.status).toBe(-1)
  expect(post(SECOND, 'dove-remove.html', { foot_ring: RECORDED }).code).toBe(632)
  // The invalid pigeon still counts in its first owner's loft.
  expect(loftOf(sample, FIRST)).toHaveLength(150)
})
