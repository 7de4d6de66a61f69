import type { Notice } from '../types'
import './notice.css'
import { lookUnderFinger } from './second_taps'

const SHOWN_MS = 6000
/** It still takes a tap that was meant for it. */
const FADES_MS = 500

const part = (tag: string, textContent: string) => Object.assign(document.createElement(tag), { textContent })

/** Drops in above all windows, in the place of the last one, and leaves by itself. Resolves when it is tapped. */
export function showNotice({ title, content, time, icon }: Notice): Promise<void> {
  const picture = Object.assign(new Image(), { src: icon, alt: '' })
  picture.addEventListener('error', () => (picture.src = '/icon.svg'), { once: true })
  const button = document.createElement('button')
  button.append(picture, part('b', title), part('time', time), part('span', content))
  const notice = Object.assign(document.createElement('div'), { className: 'notice' })
  notice.setAttribute('role', 'status')
  notice.append(button)
  document.querySelector('#phone > .notice')?.remove()
  document.getElementById('phone')!.append(notice)

  function leave() {
    notice.classList.add('leaving')
    setTimeout(() => {
      notice.remove()
      lookUnderFinger()
    }, FADES_MS)
  }
  setTimeout(leave, SHOWN_MS)
  return new Promise((resolve) =>
    button.addEventListener('click', () => {
      leave()
      resolve()
    }),
  )
}
