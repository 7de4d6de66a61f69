/*
 * Shows a notice whose promise resolves only on a tap: after six seconds the sheet closes and the
 * promise stays pending, so code awaiting it goes on only for an opened notice.
 */
import type { Outside } from '../../src/runtime/browser/outside'
import { escape, showSheet } from './sheet'

/** Slides in at the top and leaves by itself. */
export const notification: Outside['notification'] = ({ title, content, time, icon }) =>
  new Promise((resolve) => {
    const notice = showSheet(
      'notice',
      `<button>
        <img src="${escape(icon)}" alt="">
        <div><b>${escape(title)}</b><time>${escape(time)}</time><p>${escape(content)}</p></div>
      </button>`,
    )
    const leave = setTimeout(notice.close, 6000)
    notice.element.addEventListener('click', () => {
      clearTimeout(leave)
      notice.close()
      resolve()
    })
  })
