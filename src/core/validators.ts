import { runtime } from '@/runtime'

export const emojiIn = (text: string) => /[\u{1f300}-\u{1f64f}]/u.exec(text)?.[0]
export const punctuationIn = (text: string) =>
  /[`~!@#$^&*()=|{}':;,[\].<>/?！￥…（）—【】‘；：”“。，、？]/.exec(text)?.[0]

/** Whether a text has only the allowed kinds of characters. */
export function checkTextLimit(
  text: string,
  digits: boolean,
  letters: boolean,
  chinese: boolean,
  special: boolean,
): boolean {
  if (emojiIn(text)) return false
  if (!digits && /\d/.test(text)) return false
  if (!letters && /[a-z]/i.test(text)) return false
  if (!chinese && /[\u4e00-\u9fff]/.test(text)) return false
  return special || !punctuationIn(text)
}

const CARD_NUMBER_WRONG = '您输入的身份证号码有误'
const cardWeights = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2, 1]

/** Gives true or the text for the user: compare the result with true. */
export function checkCardNumber(text: string): true | typeof CARD_NUMBER_WRONG {
  // Residence permits of Taiwan residents
  if (text.startsWith('830000')) return true
  const [, year, month, day] = /^\d{6}([1-9]\d{3})(\d\d)(\d\d)\d{3}[\dx]$/i.exec(text) ?? []
  if (!year) return CARD_NUMBER_WRONG
  const born = new Date(Number(year), Number(month) - 1, Number(day))
  if (born.getMonth() + 1 !== Number(month) || born.getDate() !== Number(day)) return CARD_NUMBER_WRONG
  const digits = [...text].map((digit) => (/x/i.test(digit) ? 10 : Number(digit)))
  const sum = cardWeights.reduce((sum, weight, index) => sum + weight * digits[index]!, 0)
  return sum % 11 === 1 || CARD_NUMBER_WRONG
}

/** The registration rules hold wherever a password is set; a login leaves the rest to the server. */
export function accountPasswordCheck(password: string, registration = false, showTip = true): boolean {
  const fault = passwordFault(password, registration)
  if (fault && showTip) runtime.dialogs.toast(fault)
  return !fault
}

/** Why a password can't be taken. */
export function passwordFault(password: string, registration: boolean) {
  if (password.length < 8 || password.length > 20) return '密码长度不符合要求，请输入8~20位的密码'
  if (password.includes(' ')) return '密码中不能含有空格'
  if (registration && /^\d+$|^[a-z]+$|\s/i.test(password)) return '密码必须包含数字和字母'
  return undefined
}

export const isPhoneNumber = (number: number | string) => /^1[3-9]\d{9}$/.test(`${number}`)
export const isFixedPhoneNumber = (text: string) => /\d{3}-\d{8}|\d{4}-\d{7}/.test(text)

/** Chinese keyboards also write wide digits, and dashes of many kinds. */
export const plainDigits = (text: string) =>
  text.replace(/[０-９]/g, (digit) => digit.normalize('NFKC')).replace(/\s*[\p{Pd}−]+\s*/gu, '-')

/** A ring may have blanks for its dashes, or a year of two digits. What else a text holds stays as it is. */
const plainRing = (text: string) =>
  plainDigits(text)
    .replace(/\b(20\d\d)[\s-]+(\d\d)[\s-]+(?=\d)/g, '$1-$2-')
    .replace(
      /(^|[^\d:-])([0-3]\d)[\s-]+([0-3]\d|70|99)[\s-]+(?=\d{7}\b)/g,
      (_, before, year, area) => `${before}20${year}-${area}-`,
    )

export const isRing = (text: string) => /^\d{4}-\d{2,4}-\d{5,10}$/.test(plainRing(text).trim())
/** The ring that a text holds. */
export const ringIn = (text: string) => /\d{4}-\d{2,4}-\w{5,}|2019-\w{5,}/.exec(plainRing(text))?.[0]

/**
 * What a field gets from a phone, contact or clipboard: with blanks, dashes, the country's code or invisible marks. A fixed
 * line and a ring keep their dashes. An identity number ends in a capital, as on the keypad for passwords.
 */
export function plainNumber(text: string) {
  const ring = plainRing(text).trim()
  const written = /^[\d-]+$/.test(ring) ? ring : plainDigits(text).replace(/[\s\u202a-\u202e]/g, '')
  const [, ...mobile] = /^(?:(?:\+|00)86-?)?(1[3-9]\d)-?(\d{4})-?(\d{4})$/.exec(written) ?? []
  return mobile.join('') || written.replace(/^(\d{17})x$/, '$1X')
}

/**
 * The code that a field gets: iPhones may put its four or six digits in twice, and users paste the whole message. Then it
 * follows the word for it, or is the first number as long as a code.
 */
export function plainCode(text: string, length?: number, letters?: boolean) {
  const written = plainNumber(text)
  const code = letters ? written : written.replace(/\D/g, '')
  // A single other character is a wrong key.
  if (letters || !/\D{2}/.test(written)) return code.replace(/^(\d{4}|\d{6})\1$/, '$1')
  const numbers = [...text.matchAll(/码\D*(\d+)/g), ...text.matchAll(/(\d+)/g)].map(([, number]) => number!)
  const isCode = (number: string) => (length ? [length] : [4, 6]).includes(number.length)
  return numbers.find(isCode) ?? code
}

/** Whether a key puts a character into the field. Others have names, and phone keyboards don't tell theirs. */
const types = ({ key, ctrlKey, metaKey }: KeyboardEvent) => key.length === 1 && !ctrlKey && !metaKey

/** Digits and one decimal point: `<input @keydown="inputOnlyNumber" @input="inputOnlyNumber">` */
export function inputOnlyNumber(event: Event) {
  filterInput(
    event,
    (key, value) => (key === '.' ? value !== '' && !value.includes('.') : /\d/.test(key)),
    (value) => {
      const [whole, ...decimals] = value
        .replace(/[^\d.]/g, '')
        .replace(/^\.+/, '')
        .split('.')
      return decimals.length ? `${whole}.${decimals.join('')}` : whole!
    },
  )
}

/** Whole numbers; nothing follows a leading zero. Bound like `inputOnlyNumber`. */
export function inputOnlyInteger(event: Event) {
  filterInput(
    event,
    (key, value) => /\d/.test(key) && value !== '0',
    (value) =>
      value
        .replace(/\..*|\D/g, '')
        .replace(/^0\d$/, '0')
        .replace(/^0+(?=\d)/, ''),
  )
}

/** Refuses keys, and cleans what came in without one: from a phone keyboard or pasted. */
function filterInput(
  event: Event,
  allows: (key: string, value: string) => boolean,
  clean: (value: string) => string,
) {
  const field = event.target as HTMLInputElement
  if (event.type === 'keydown') {
    const key = event as KeyboardEvent
    if (types(key) && !allows(key.key, field.value)) event.preventDefault()
    return
  }
  const tidy = () => {
    const value = clean(field.value)
    if (value === field.value) return
    field.value = value
    // The model has already taken the old value.
    field.dispatchEvent(new Event('input', { bubbles: true }))
  }
  if ((event as InputEvent).isComposing) field.addEventListener('compositionend', tidy, { once: true })
  else tidy()
}

const find = (selector: string) => document.querySelector<HTMLElement>(selector)

/**
 * The keyboard comes with the focus, once the page has come to rest, and not from below another page. Who has begun to write
 * by then may be done already.
 */
export function openSoftKeyboard(selector: string) {
  const opening = setTimeout(() => runtime.window.onTop && find(selector)?.focus(), 300)
  addEventListener('focusin', () => clearTimeout(opening), { once: true })
}

export function closeSoftKeyboard(selector: string, delay = 300) {
  if (delay > 0) setTimeout(() => find(selector)?.blur(), delay)
  else find(selector)?.blur()
}
