import style from './sheet.css?inline'

document.head.append(Object.assign(document.createElement('style'), { textContent: style }))

/** Draws something of the phone's own over the app; `close` lets it slide away. */
export function showSheet(kind: string, markup: string) {
  const element = document.createElement('section')
  element.className = `outside ${kind}`
  element.innerHTML = markup
  document.getElementById('phone')!.append(element)
  return {
    element,
    close() {
      element.classList.add('leaving')
      setTimeout(() => element.remove(), 220)
    },
  }
}

/** Shows the sheet until one of its buttons is tapped, and gives the button's `value`. */
export function ask(kind: string, markup: string): Promise<string> {
  const sheet = showSheet(kind, markup)
  return new Promise((resolve) => {
    sheet.element.addEventListener('click', (event) => {
      const button = (event.target as Element).closest('button')
      if (!button) return
      sheet.close()
      resolve(button.value)
    })
  })
}

const signs: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
export const escape = (text: unknown) => String(text ?? '').replace(/[&<>"]/g, (sign) => signs[sign]!)
