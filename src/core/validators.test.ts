import { phone } from '../../tests/phone'
import { beforeEach, expect, test } from 'vitest'
import {
  accountPasswordCheck,
  checkCardNumber,
  checkTextLimit,
  inputOnlyInteger,
  inputOnlyNumber,
  isFixedPhoneNumber,
  isPhoneNumber,
  isRing,
  plainCode,
  plainNumber,
  ringIn,
} from './validators'

beforeEach(phone.reset)

test.each([
  ['11010519491231002X', true],
  ['11010519491231002x', true],
  ['830000以后任何字符', true],
  ['110105194912310021', false], // checksum
  ['110105194904310028', false], // 31 April
  ['110105190002290021', false], // 1900 was no leap year
  ['1101051949123100', false],
  ['', false],
])('identity number %s: %s', (number, valid) => {
  // The check answers true or a message, never false. A message is truthy as well, so callers must
  // compare with `=== true`.
  expect(checkCardNumber(number)).toBe(valid || '您输入的身份证号码有误')
})

test('a real birth date is needed besides the right checksum', () => {
  // Tries all eleven possible check characters. If none passes, the date is the reason and not the
  // checksum.
  const checked = (digits: string) =>
    '0123456789X'.split('').some((last) => checkCardNumber(digits + last) === true)
  expect(
    ['20240229', '20230229', '20240431', '20241301', '20240001', '02240101'].map((date) =>
      checked(`110105${date}002`),
    ),
  ).toEqual([true, false, false, false, false, false])
})

const LENGTH = '密码长度不符合要求，请输入8~20位的密码'
const BLANK = '密码中不能含有空格'
const MIXED = '密码必须包含数字和字母'
// The order of the checks shows where two faults meet: seven times "a b" is 21 characters with
// blanks, and the length is what gets reported. A tab is not taken for a blank, but the
// registration rules refuse it.
test.each([
  ['1234567', false, LENGTH],
  ['a b'.repeat(7), false, LENGTH],
  ['abcd 1234', false, BLANK],
  ['12345678', false, undefined],
  ['12345678', true, MIXED],
  ['abcdefgh', true, MIXED],
  ['abcd\t1234', false, undefined],
  ['abcd\t1234', true, MIXED],
  ['abcd1234', true, undefined],
  ['abcd!@#$', true, undefined],
])('password %j, registration rules %s: %s', (password, registration, fault) => {
  expect(accountPasswordCheck(password, registration)).toBe(!fault)
  // With false as third argument the result is the same but silent: the two calls together leave
  // one toast at most.
  expect(accountPasswordCheck(password, registration, false)).toBe(!fault)
  expect(phone.toasts).toEqual(fault ? [fault] : [])
})

test('phone numbers', () => {
  // Country code, separators, invisible direction marks and full-width digits all have to go, as
  // copied numbers may carry them.
  const written = ['+86 138 1234 5678', '138-1234-5678', '\u202a+8613812345678\u202c', '１３８—1234—5678']
  expect(written.map(plainNumber)).toEqual(written.map(() => '13812345678'))
  // The hyphen after an area code stays, since the check for fixed numbers below needs it; only
  // the blank goes.
  expect(plainNumber('010-8555 0123')).toBe('010-85550123')
  expect(plainNumber('110101 2003 03 07 002x')).toBe('11010120030307002X')
  expect([13812345678, '13812345678', '12812345678', '138123456789'].map(isPhoneNumber)).toEqual([
    true,
    true,
    false,
    false,
  ])
  // An extension after the number is allowed, but a missing area code is not. Seven digits pass
  // after 0755 and fail after 010.
  expect(['010-85550123', '0755-1234567转8', '85550123', '010-8555012'].map(isFixedPhoneNumber)).toEqual([
    true,
    true,
    false,
    false,
  ])
})

// A two-digit year is completed, 19 to 2019, and the middle part may have four digits. For a text
// that is a ring as a whole, `ringIn` and `plainNumber` must agree.
test.each([
  ['2024–01–0880001', '2024-01-0880001'],
  ['２０２４－０１－０８８０００１', '2024-01-0880001'],
  ['2024- 01 —0880001', '2024-01-0880001'],
  [' 2026 01 0880001 ', '2026-01-0880001'],
  ['19 01 0230083', '2019-01-0230083'],
  ['1984–2014–12345', '1984-2014-12345'],
])('%s is a ring', (text, ring) => {
  expect([isRing(text), ringIn(text), plainNumber(text)]).toEqual([true, ring, ring])
})

// Here other text surrounds the ring, so `isRing` refuses while `ringIn` may still find it. A full
// date followed by a number must not pass for a ring, nor is 99 completed to a year.
test.each([
  ['2024-01-0880001 BC', '2024-01-0880001'],
  ['2024-05-01 09:12 24 01 0880001 12:30:05', '2024-01-0880001'],
  ['2019–0880001（世锦赛）', '2019-0880001'],
  ['2024-05-01 0880001', undefined],
  ['138 1234 5678', undefined],
  ['0880001', undefined],
  ['99 01 0880001', undefined],
])('the ring in %s: %s', (text, ring) => {
  expect([isRing(text), ringIn(text)]).toEqual([false, ring])
})

// A code that arrives twice in a row is cut to one copy. In a message the code must be told from
// the phone number and the minutes beside it.
test.each([
  ['12341234', '1234'],
  ['123456123456', '123456'],
  ['【Vexa】您的手机号码13812345678正在登录，验证码：1234，5分钟内有效', '1234'],
  ['123456是您的验证码，10分钟内有效，客服010-85550123', '123456'],
  ['123 456', '123456'],
  // A key beside the digit that is being corrected.
  ['1234.56', '123456'],
])('the code in %s: %s', (text, code) => expect(plainCode(text)).toBe(code))

// Each beginning of a code is tested, as the field is checked while typing. "1212" is "12" twice,
// yet it must not be halved, or the user could never finish it.
test('a code that is typed digit by digit stays', () => {
  const typed = ['1212', '121212', '444444'].flatMap((code) =>
    [...code].map((_, at) => code.slice(0, at + 1)),
  )
  expect(typed.map((text) => plainCode(text))).toEqual(typed)
})

type Allowed = [digits: boolean, letters: boolean, chinese: boolean, special: boolean]
// The flags are permissions: one forbidden sort of character fails the whole text. A full-width
// comma counts as special, whereas "-", "_", blank, "%", "+" and the straight quote pass even
// without that permission.
test.each<[string, Allowed, boolean]>([
  ['2024A灰', [true, true, true, false], true],
  ['2024', [false, true, true, true], false],
  ['Ab', [true, false, true, true], false],
  ['灰', [true, true, false, true], false],
  ['灰，白', [true, true, true, false], false],
  ['a-b_c %+"', [true, true, true, false], true],
  ['😀', [true, true, true, true], false],
  ['🚀', [true, true, true, true], true],
])('characters of %s with %j: %s', (text, allowed, passes) => {
  expect(checkTextLimit(text, ...allowed)).toBe(passes)
})

class Field extends EventTarget {
  constructor(public value = '') {
    super()
  }
  /** Whether the key gets through. */
  press = (key: string, ctrlKey = false) =>
    this.dispatchEvent(Object.assign(new Event('keydown', { cancelable: true }), { key, ctrlKey }))
  /**
   * Sets the value first and then fires `input`, as pasting does. Listeners run before
   * `dispatchEvent` returns, so the result is the cleaned value.
   */
  receive(value: string) {
    this.value = value
    this.dispatchEvent(new Event('input'))
    return this.value
  }
}

/**
 * One filter serves both events: it refuses keys on `keydown` and cleans the value on `input`.
 */
function fieldWith(filter: (event: Event) => void, value = '') {
  const field = new Field(value)
  field.addEventListener('keydown', filter)
  field.addEventListener('input', filter)
  return field
}

test('number fields refuse other keys and clean pasted text', () => {
  const field = fieldWith(inputOnlyNumber)
  // On-screen keyboards often report "Unidentified", so that key must get through, and cleaning on
  // `input` has to catch what it typed.
  const keys = ['.', 'a', '%', '5', 'Backspace', 'Tab', 'Unidentified']
  expect(keys.filter((key) => field.press(key))).toEqual(['5', 'Backspace', 'Tab', 'Unidentified'])
  expect(field.press('a', true)).toBe(true)
  field.value = '12'
  expect(field.press('.')).toBe(true)
  field.value = '12.'
  expect(field.press('.')).toBe(false)
  // The first point after a digit stays and later ones go: "1a2.3.4" becomes "12.34". A leading
  // point is dropped, while a trailing one stays so that typing can go on.
  expect(['1a2.3.4', '￥.5', '12.', '0.50'].map((text) => field.receive(text))).toEqual([
    '12.34',
    '5',
    '12.',
    '0.50',
  ])
})

test('nothing follows a leading zero in integer fields', () => {
  const field = fieldWith(inputOnlyInteger, '0')
  expect(['5', '.', 'Backspace'].map((key) => field.press(key))).toEqual([false, false, true])
  // The fraction is cut off, not joined on: "￥1,500.50" gives 1500 and not 150050.
  expect(['05', '￥1,500.50', '0080', '0'].map((text) => field.receive(text))).toEqual([
    '0',
    '1500',
    '80',
    '0',
  ])
})

test('the model hears of the cleaned value', () => {
  const field = fieldWith(inputOnlyInteger)
  const model: string[] = []
  // Added after the filter, as a model binding might be. Only the last value heard matters, and it
  // must be the cleaned one.
  field.addEventListener('input', () => model.push(field.value))
  field.receive('12元')
  expect(model.at(-1)).toBe('12')
})
