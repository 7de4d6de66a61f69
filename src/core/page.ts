import { runtime } from '@/runtime'
import { createApp, nextTick, onMounted, type Component, type ComponentPublicInstance } from 'vue'
import '@/theme.css'
import { onOutlivedPage } from './login'
import { startPageStatistics } from './page_statistics'
import { plusStorageGetItem } from './storage'
import { isPhoneNumber, isRing, plainDigits, plainNumber } from './validators'

const layoutValue = (key: string) => runtime.pageStorage.getItem(key) || plusStorageGetItem(key)

export const getScreenWidth = () => Number(layoutValue('ResolutionWidth') ?? 0)
export const getScreenHeight = () => Number(layoutValue('ResolutionHeight') ?? 0)
export const isImmersedStatusbar = () => layoutValue('ImmersedStatusbar') === 'true'
export const isNotchInScreen = () => layoutValue('NotchInScreen') === 'true'
export const getSafeDeviceTop = () => Math.ceil(Number(layoutValue('SafeDeviceTop') ?? 0))
export const getSafeDeviceBottom = () => Number(layoutValue('SafeDeviceBottom') ?? 0)
export const isIosSystem = () => runtime.device.system === 'ios'
export const isAndroidSystem = () => runtime.device.system === 'android'
export const getSystemVersion = () => runtime.device.systemVersion
export const getHtmlFontSize = () => parseFloat(getComputedStyle(document.documentElement).fontSize)

/** Font size indexes 0 to 3: small, standard, large, extra large. */
const fontSizeScale = [-2, 0, 2, 4]

/** A change makes the browser work out all variables of the theme anew, so a spare frame does this in advance. */
export function fitToPhone() {
  const { style } = document.documentElement
  style.setProperty('--safe-top', isImmersedStatusbar() ? `${getSafeDeviceTop()}px` : null)
  style.setProperty('--safe-bottom', `${getSafeDeviceBottom()}px`)
  const change = fontSizeScale[Number(plusStorageGetItem('SystemFontSizeIndex') ?? 1)]
  style.setProperty('--font-change', change ? `${change}px` : null)
}

/** Every page is a document of its own, and starts here. One that an error leaves blank gives way to `Failure`. */
export function startPage(page: Component, Failure: Component) {
  document.addEventListener('load', markMissing, true)
  document.addEventListener('error', markMissing, true)
  addEventListener('resize', makeRoomForKeyboard)
  for (const type of ['touchstart', 'touchmove'] as const)
    document.addEventListener(type, leaveToBrowser, { capture: true, passive: true })
  document.addEventListener('keydown', pressByKey)
  document.addEventListener('keydown', letScroll)
  document.addEventListener('focusin', nameField)
  document.addEventListener('focusout', bringSliderBack)
  for (const type of ['change', 'click', 'keydown']) document.addEventListener(type, dropBlanks, true)
  for (const type of ['input', 'compositionend']) document.addEventListener(type, narrowDigits, true)
  for (const type of ['focus', 'input', 'blur']) document.addEventListener(type, holdText, true)
  const app = createApp(page)
  app.config.errorHandler = (error, part) => {
    reportError(error)
    void nextTick(() => {
      if (!isBlankAt(part)) return
      const { title } = document
      app.unmount()
      createApp(Failure, { title }).mount('#app')
    })
  }
  runtime.whenOpened(() => {
    fitToPhone()
    app.mount('#app')
    runtime.on('OutlivedPage', onOutlivedPage)
    runtime.ready()
    startPageStatistics()
  })
}

/** Two fingers enlarge the app, then one moves it: what would follow a finger by itself, and isn't a drum, rests. */
function leaveToBrowser(event: TouchEvent) {
  const target = event.target as Element
  const isPinch = event.touches.length > 1
  // Here the browser takes no finger.
  if (target.closest('.leaflet-container, .swiper')) return
  if (event.type === 'touchmove') {
    if (isPinch || (runtime.device.isEnlarged && !target.closest('.van-picker-column')))
      event.stopPropagation()
  } else if (isPinch) target.closest('.van-pull-refresh__track')?.dispatchEvent(new Event('touchcancel'))
}

/** Whether a part draws nothing, and stands alone on the page or below its title. */
function isBlankAt(part: ComponentPublicInstance | null) {
  const gap = part?.$el
  const around = gap instanceof Comment && gap.parentElement?.closest('#app, #app > main')
  if (!around) return false
  return [...around.querySelectorAll('*')].every(
    (element) => element.closest('.title-bar') || element.contains(gap),
  )
}

/** To the browser, the UI kit's cells, checkboxes and tabs aren't buttons, nor are the titles of cards. */
function pressByKey(event: KeyboardEvent) {
  const { key, target, repeat } = event
  if (!(target instanceof HTMLElement) || target.matches('button, a')) return
  const role = target.getAttribute('role') ?? ''
  if (/^(button|link|checkbox|switch|tab)$|radio$/.test(role) && (key === 'Enter' || key === ' ')) {
    event.preventDefault()
    if (!repeat) target.click()
  } else if (role === 'tab') {
    // Only the active tab is a stop of the tab key.
    const next = { ArrowLeft: target.previousElementSibling, ArrowRight: target.nextElementSibling }[key]
    if (next instanceof HTMLElement) next.focus()
  }
}

/** Browsers offer what was typed wherever the field's name is the same, or its id, which the kit only counts. */
function nameField({ target: field }: Event) {
  if (!(field instanceof HTMLInputElement)) return
  const { autocomplete, placeholder } = field
  field.name ||= autocomplete === 'one-time-code' ? 'captcha' : placeholder
  if (!autocomplete && (!placeholder || field.closest('.number'))) field.autocomplete = 'off'
}

/**
 * Keyboards, chats and clipboards put blanks around what is typed: they go before it is used. The numbers of phones,
 * cards, rings and codes lose those within, too, and so does a phone number or a ring that is searched.
 */
function dropBlanks({ type, target, key, isComposing }: Event & Partial<KeyboardEvent>) {
  const field = type === 'change' ? target : document.activeElement
  const isInUse = type === 'click' ? target === field : type === 'keydown' && (key !== 'Enter' || isComposing)
  if (isInUse || !(field instanceof HTMLInputElement) || /password/.test(field.type + field.autocomplete))
    return
  const number = plainNumber(field.value)
  const isNumber =
    field.type === 'tel' || field.closest('.number') || isPhoneNumber(number) || isRing(field.value)
  const text = isNumber ? number : field.value.trim()
  if (text === field.value) return
  field.value = text
  field.dispatchEvent(new Event('input', { bubbles: true }))
}

/** Before anybody else hears of them: fields for numbers refuse wide digits. */
function narrowDigits({ target: field, isComposing }: Event & Partial<InputEvent>) {
  if (isComposing || !(field instanceof HTMLInputElement) || !/[０-９]/.test(field.value)) return
  if (!field.closest('.number, [type=tel], [inputmode=numeric], [inputmode=decimal]')) return
  const { selectionEnd } = field
  field.value = plainDigits(field.value)
  field.setSelectionRange(selectionEnd, selectionEnd)
  // What was composed has already been heard of as it was.
  field.dispatchEvent(new Event('input', { bubbles: true }))
}

/** Not every browser lets keys reach what only scrolls. A list has too many rows to look into them at each key. */
function letScroll({ key }: KeyboardEvent) {
  if (key !== 'Tab') return
  for (const area of document.querySelectorAll<HTMLElement>('body *'))
    if (
      !area.closest('.paged-list-part') &&
      /auto|scroll/.test(getComputedStyle(area).overflow) &&
      (area.scrollHeight > area.clientHeight || area.scrollWidth > area.clientWidth) &&
      !area.querySelector('a, button, input, textarea, [tabindex]')
    )
      area.tabIndex = 0
}

/** They move their content by themselves: slides, rows with a hidden button, wheels. */
const SLIDERS = '.van-swipe, .swiper, .van-swipe-cell, .van-picker-column'

/** The browser scrolls a slider to a hidden control that gets the focus, and leaves it there. */
const bringSliderBack = ({ target }: FocusEvent) => (target as Element).closest(SLIDERS)?.scrollTo(0, 0)

/** Counts how often a picture has failed. One that does so each time isn't there: it isn't the line's fault. */
function markMissing({ type, target }: Event) {
  if (!(target instanceof HTMLImageElement)) return
  if (type === 'load') return target.removeAttribute('data-missing')
  const failures = Number(target.dataset.missing ?? 0) + 1
  target.dataset.missing = `${failures}`
  const loadAgain = () =>
    target.isConnected && target.dataset.missing && target.setAttribute('src', target.getAttribute('src')!)
  // After each outage it has two more tries: phones say a little too early that they are online.
  if (failures <= 3 || failures % 2) runtime.network.lost(loadAgain)
  else if (failures === 4) runtime.on('online', loadAgain)
}

/** The keyboard makes the window lower, and covers the home indicator. It takes half of a phone that has been turned. */
function makeRoomForKeyboard() {
  const { width, height } = runtime.device.screen()
  const isOpen = height < (width === getScreenWidth() ? getScreenHeight() : getScreenWidth() * 0.65)
  const field = document.activeElement?.closest('input, textarea')
  const root = document.documentElement
  root.style.setProperty('--safe-bottom', `${isOpen ? 0 : getSafeDeviceBottom()}px`)
  root.toggleAttribute('data-typing', isOpen && !!field)
  if (field instanceof HTMLTextAreaElement) showLineInUse(field)
  else field?.scrollIntoView({ block: 'nearest' })
}

/** A growing text is measured at its smallest: without its height, the page below it would jump. */
function holdText({ type, target }: Event) {
  if (!(target instanceof HTMLTextAreaElement)) return
  const { style, offsetHeight } = target.parentElement!
  style.minHeight = `${offsetHeight}px`
  setTimeout(() => {
    style.minHeight = ''
    if (type === 'input') showLineInUse(target)
  })
}

/** A long text is higher than what the keyboard leaves of the page. */
function showLineInUse(text: HTMLTextAreaElement) {
  const written = text.cloneNode() as HTMLTextAreaElement
  written.value = text.value.slice(0, text.selectionEnd)
  written.style.cssText = `position: absolute; visibility: hidden; width: ${text.offsetWidth}px; height: 0`
  text.after(written)
  const end = written.scrollHeight - text.scrollTop
  written.remove()
  const start = end - parseFloat(getComputedStyle(text).lineHeight)
  text.style.scrollMargin = `${-start}px 0 ${end - text.offsetHeight}px`
  text.scrollIntoView({ block: 'nearest' })
  text.style.scrollMargin = ''
}

/** The page's start, once it has drawn itself: it reads its parameters and sends its first requests. */
export const woxPlusReady = (ready: () => void) => void onMounted(ready)

/** On Android the back key of a start page asks before it quits the app; elsewhere it does nothing. */
export function backExitAppConfirm() {
  runtime.onBack(() => {
    if (isAndroidSystem()) {
      void runtime.dialogs.confirm('您确定退出?', '退出提示', ['否', '是']).then((index) => {
        if (index === 1) runtime.app.quit()
      })
    } else runtime.app.mayLeave()
    return true
  })
}
