/*
 * Tests the tour itself: a page is made to misbehave in one way after another, and what the tour
 * reports is compared with the expected words. `faultsOf` runs one line through `checkLine` and
 * gives its faults as text, which is empty for a sound page.
 */
import { expect, test } from 'vitest'
import { checkLine, type Line } from './visit'

async function faultsOf(extras: object, found = '', more?: Partial<Line>) {
  // The part after the last colon and space: `refused: after "重试": asks nothing` gives `asks
  // nothing`, and an empty `found` stays empty.
  const meant = found.split(': ').at(-1)
  const { faults } = await checkLine({ page: 'fixtures/faulty', extras, ...more } as never, { meant })
  return faults.join('\n').replaceAll('fixtures/faulty ', '')
}

test('a sound screen passes, as does one that does without what it asks for', async () => {
  expect(await faultsOf({})).toBe('')
  // The same fault is reported further down, where `optional` isn't set.
  expect(await faultsOf({ fault: 'silent' }, '', { optional: true })).toBe('')
})

test.each([
  ['throws', 'throws on purpose'],
  ['blank', 'stays blank'],
  ['spins', 'keeps loading'],
  ['closes', 'shows nothing in place of'],
  ['text undefined', 'shows "合计undefined元"'],
  ['text [object Object]', 'shows "合计[object Object]元"'],
  ['field', 'shows "NaN"'],
  ['picture', 'has a broken picture: /pages/blank.html'],
  ['wide', 'is wider than the phone: div.wide reaches to 400 px'],
  ['spins when refused', 'refused: keeps loading'],
  ['silent', 'refused: says nothing of it, and lacks "积分规则"'],
  ['only a toast', 'refused: offers no way to go on'],
  ['no retry', 'refused: offers no way to go on'],
  ['dead retry', 'refused: after "重试": asks nothing'],
  ['blames the network', 'refused: blames the network'],
  ['throws without data', 'without data: throws no data'],
])('the tour finds a fault: %s', async (fault, found) => {
  expect(await faultsOf({ fault }, found)).toContain(found)
})

test.each([
  ['nowhere.html', 'the sample association has no answer to GET /api/nowhere.html'],
  ['user-sync.html', 'the sample association refuses user-sync.html with 300'],
  ['about-undefined.html', 'asks with a value missing: about-undefined.html'],
])('the tour finds a request gone wrong: %s', async (path, found) => {
  expect(await faultsOf({ path }, found)).toContain(found)
})

test('the tour finds a page that is not there', async () => {
  // `faultsOf` cuts only the name of its usual page from the faults, so this one's stays in the
  // text.
  const found = 'nowhere could not be opened'
  expect(await faultsOf({}, found, { page: 'nowhere' as never })).toContain(found)
})
