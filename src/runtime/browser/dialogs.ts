import type { Dialogs } from '../types'
import type { PhoneWindow, WaitingView, Windows } from './windows'

type DialogViews = typeof import('./dialog_views')
let views: DialogViews | undefined

/** The start needs no dialogs; they are loaded soon after it, so that they are there when the network isn't. */
export const loadDialogs = async () => (views = await import('./dialog_views'))

export const dismissDialog = () => views?.dismiss() ?? false

/** Everything here is drawn above all windows and outlives the page that asked; only a waiting view ends with it. */
export function dialogsFor(window: PhoneWindow, windows: Windows): Dialogs {
  const ask = async <Answer>(question: (views: DialogViews) => Promise<Answer>) => {
    const views = await loadDialogs()
    return windows.ask(() => question(views))
  }
  return {
    toast: (message) => void (message && loadDialogs().then(({ toast }) => toast(message))),
    alert: (...question) => ask(({ alert }) => alert(...question)),
    confirm: (...question) => ask(({ confirm }) => confirm(...question)),
    prompt: (...question) => ask(({ prompt }) => prompt(...question)),
    actionSheet: (...question) => ask(({ actionSheet }) => actionSheet(...question)),
    waiting(text) {
      const view = showWaiting(text)
      // A page that slides away still runs.
      if (window.closed) view.close()
      else window.waitingViews.add(view)
      windows.arrange()
      return {
        setText: view.setText,
        close() {
          window.waitingViews.delete(view)
          view.close()
        },
      }
    },
    closeWaiting() {
      for (const view of waitingViews) view.close()
    },
  }
}

const waitingViews = new Set<WaitingView>()

function showWaiting(text: string) {
  const element = document.createElement('div')
  element.className = 'waiting'
  element.setAttribute('role', 'status')
  element.innerHTML = '<div class="waiting-box"><i></i><span></span></div>'
  const line = element.querySelector('span')!
  line.textContent = text
  document.getElementById('phone')!.append(element)
  const view = {
    element,
    setText: (text: string) => void (line.textContent = text),
    close() {
      element.remove()
      waitingViews.delete(view)
    },
  }
  waitingViews.add(view)
  return view
}
