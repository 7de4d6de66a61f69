/*
 * Checks that the sample pictures are sound markup and that the invented records agree with one
 * another. `faultOf` goes through the tags of a drawing and returns a text on the first slip it
 * meets, or undefined, so that a failing test shows the cause. The time tests run in several time
 * zones, and the cast tests read the records as they stand after loading.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { dayNumber, momentText } from './kit'
import { PICTURE_KINDS, drawPicture } from './pictures'
import * as world from './world'

/** What is wrong with the markup, as browsers show a broken picture for any slip. */
function faultOf(markup: string): string | undefined {
  const open: string[] = []
  for (const [tag, end, name, attributes, closed] of markup.matchAll(
    /<(\/?)(\w+)((?:\s[\w-]+="[^"<]*")*)(\/?)>/g,
  )) {
    if (end) {
      // The innermost open tag has to be the one that closes; with nothing open, `pop` gives
      // undefined and fails too.
      if (open.pop() !== name) return `${tag} closes nothing`
      continue
    }
    const names = [...attributes!.matchAll(/\s([\w-]+)=/g)].map((match) => match[1])
    if (new Set(names).size < names.length) return `twice the same attribute: ${tag}`
    if (!closed) open.push(name!)
  }
  const ids = [...markup.matchAll(/ id="([^"]+)"/g)].map((match) => match[1])
  if (new Set(ids).size < ids.length) return `twice the same id: ${ids}`
  if (open.length) return `left open: ${open}`
  // The tag pattern passes over malformed tags, so they are still in this remainder, where their
  // angle brackets give them away.
  const rest = markup.replace(/<\/?\w+(?:\s[\w-]+="[^"<]*")*\/?>/g, '')
  return /[<>]|&(?!(amp|lt|gt|quot|#39);)/.test(rest)
    ? `stray signs: ${rest}`
    : /NaN|undefined/.exec(markup)?.[0]
}

test.each(PICTURE_KINDS)('every %s is a sound, small drawing', (kind) => {
  for (let seed = 0; seed < 60; seed++) {
    const path = `/${kind}/${seed}.svg`
    const markup = drawPicture(path)!
    expect(faultOf(markup), path).toBeUndefined()
    expect(markup.length, path).toBeLessThan(12_288)
    // The same path has to give the same drawing again.
    expect(drawPicture(path)).toBe(markup)
  }
  // The label would end an attribute or a text element if it were not escaped, and it holds a
  // control character.
  const label = encodeURIComponent('"</text><script>&\u0000大奖赛')
  expect(faultOf(drawPicture(`/${kind}/race.svg?t=${label}&s=${label}`)!)).toBeUndefined()
})

test('there is no picture of an unknown kind or outside the form', () => {
  // "constructor" would be found by a plain lookup on an object, which inherits that name.
  for (const path of ['/cat/1.svg', '/constructor/1.svg', '/pigeon/1.png', '/pigeon/../1.svg', '']) {
    expect(drawPicture(path), path).toBeNull()
  }
})

test.each(['UTC', 'Asia/Shanghai', 'America/New_York'])('in %s, texts have the time of the phone', (zone) => {
  vi.stubEnv('TZ', zone)
  onTestFinished(() => void vi.unstubAllEnvs())
  // A winter and a summer day, since New York changes its clocks between them.
  for (const day of ['2026-01-15', '2026-07-15']) {
    const moment = `${day} 07:30:00`
    const time = world.timeOf(moment.slice(0, 16))
    expect(time).toBe(new Date(2026, Number(day.slice(5, 7)) - 1, 15, 7, 30).getTime() / 1000)
    expect(momentText(time)).toBe(moment)
    // 17 hours after 07:30 is 00:30 of the next day; 16 hours after is 23:30 of the same one.
    expect(dayNumber(time + 17 * 3600) - dayNumber(time)).toBe(1)
    expect(dayNumber(time + 16 * 3600)).toBe(dayNumber(time))
  }
  expect(momentText(world.morning(3))).toMatch(/ 07:30:00$/)
})

test('identity numbers are valid and belong to the person', () => {
  // The last weight is for the check digit itself, which makes the sum leave 1 when divided by 11.
  const weights = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2, 1]
  for (const { name, identityNumber, birthday, gender } of world.people) {
    const sum = weights.reduce((total, weight, index) => {
      const sign = identityNumber[index]!
      return total + weight * (sign === 'X' ? 10 : Number(sign))
    }, 0)
    expect(sum % 11, name).toBe(1)
    expect(identityNumber.slice(6, 14), name).toBe(birthday.replaceAll('-', ''))
    // The seventeenth digit is odd for men and even for women.
    expect(Number(identityNumber[16]) % 2 === 1, name).toBe(gender === 'm')
  }
})

test('the cast is coherent', () => {
  const keys = [
    ...world.people.flatMap((person) => [person.account, person.phone, person.loftNumber]),
    ...world.associations.map((association) => association.number),
    ...[...world.lofts, ...world.clubs, ...world.races, ...world.sellers, ...world.goods].map(
      ({ key }) => key,
    ),
    ...world.pigeons.map((pigeon) => pigeon.ring),
  ]
  // One set for all kinds of keys, so a loft can't share a key with a seller either.
  expect(new Set(keys).size).toBe(keys.length)
  for (const pigeon of world.pigeons) {
    expect(pigeon.ring).toMatch(/^20\d\d-\d\d-\d{7}$/)
    expect(pigeon.feather, pigeon.name).toBeGreaterThan(0)
    expect(world.personOf(pigeon.owner).association.slice(0, 2)).toBe(pigeon.ring.slice(5, 7))
  }
  for (const unit of [...world.lofts, ...world.clubs]) {
    expect(world.personOf(unit.manager).province, unit.name).toBe(unit.province)
  }
  for (const race of world.races) {
    expect(race.distance, race.name).toBeGreaterThan(150)
    expect(race.distance, race.name).toBeLessThan(1100)
  }
  // Each status has to occur at the moment of the test, as it depends on the current time.
  expect(new Set(world.races.map((race) => race.status))).toEqual(new Set([1, 2, 3, 4]))
})
