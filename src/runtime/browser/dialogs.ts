import { ActionSheet, showConfirmDialog, showDialog, showToast } from 'vant'
import 'vant/es/action-sheet/style'
import 'vant/es/dialog/style'
import 'vant/es/toast/style'
import { createApp, h, ref } from 'vue'
import type { Dialogs } from '../types'
import type { PhoneWindow } from './windows'

/** Everything here is drawn above all windows and outlives the page that asked; only a waiting view ends with it. */
export function dialogsFor(window: PhoneWindow): Dialogs {
  return {
    toast: (message) => void (message && showToast({ message, wordBreak: 'break-all', duration: 2200 })),
    async alert(message, title, button = '确定') {
      await showDialog({ message, title, confirmButtonText: button })
    },
    confirm: (message, title, buttons = ['取消', '确定']) =>
      showConfirmDialog({ message, title, cancelButtonText: buttons[0], confirmButtonText: buttons[1] }).then(
        () => 1,
        () => 0,
      ),
    actionSheet: chooseAction,
    waiting(text) {
      const view = showWaiting(text)
      window.waitingViews.add(view)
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

function chooseAction(choices: string[], title?: string): Promise<number> {
  return new Promise((resolve) => {
    const host = document.body.appendChild(document.createElement('div'))
    const shown = ref(true)
    const answer = (index: number) => {
      resolve(index)
      shown.value = false
    }
    const app = createApp(() =>
      h(ActionSheet, {
        show: shown.value,
        title: undefined,
        description: title,
        cancelText: '取消',
        actions: choices.map((name) => ({ name })),
        onSelect: (_action: unknown, index: number) => answer(index),
        'onUpdate:show': (open: boolean) => open || answer(-1),
        onClosed() {
          app.unmount()
          host.remove()
        },
      }),
    )
    app.mount(host)
  })
}

const waitingViews = new Set<{ close(): void }>()

function showWaiting(text: string) {
  const element = document.createElement('div')
  element.className = 'waiting'
  element.setAttribute('role', 'status')
  element.innerHTML = '<div class="waiting-box"><i></i><span></span></div>'
  const line = element.querySelector('span')!
  line.textContent = text
  document.getElementById('phone')!.append(element)
  const view = {
    setText: (text: string) => void (line.textContent = text),
    close() {
      element.remove()
      waitingViews.delete(view)
    },
  }
  waitingViews.add(view)
  return view
}
