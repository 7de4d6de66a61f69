import { ActionSheet, showConfirmDialog, showDialog, showToast } from 'vant'
import 'vant/es/action-sheet/style'
import 'vant/es/dialog/style'
import 'vant/es/toast/style'
import { createApp, h, ref } from 'vue'

export const toast = (message: string) => void showToast({ message, wordBreak: 'break-all', duration: 2200 })

export async function alert(message: string, title?: string, button = '确定') {
  await showDialog({ message, title, confirmButtonText: button })
}

export const confirm = (message: string, title?: string, buttons: [string, string] = ['取消', '确定']) =>
  showConfirmDialog({ message, title, cancelButtonText: buttons[0], confirmButtonText: buttons[1] }).then(
    () => 1,
    () => 0,
  )

export function actionSheet(choices: string[], title?: string): Promise<number> {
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
