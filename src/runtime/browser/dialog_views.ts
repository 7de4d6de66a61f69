import { ActionSheet, Dialog, showToast } from 'vant'
import 'vant/es/action-sheet/style'
import 'vant/es/dialog/style'
import 'vant/es/toast/style'
import { createApp, h, ref, type Component } from 'vue'
import type { Dialogs } from '../types'
import { lookUnderFinger } from './second_taps'

/** Lies over everything in the phone. */
const layer = document.createElement('div')
layer.className = 'dialogs'
document.getElementById('phone')!.append(layer)

/** What the user sees of the phone, which is a part of it once two fingers have enlarged it. */
const seenPart = layer.appendChild(document.createElement('div'))

function findSeenPart() {
  const { scale, offsetLeft, offsetTop, width, height } = visualViewport!
  // On a tablet, the phone lies in the middle.
  const { left, top } = layer.getBoundingClientRect()
  const box = `left: ${offsetLeft - left}px; top: ${offsetTop - top}px; width: ${width}px; height: ${height}px`
  seenPart.style.cssText =
    scale > 1.01 ? `position: absolute; contain: layout; pointer-events: none; ${box}` : ''
}

let toasts = 0

/** Stays for as long as it takes to read, and is read out. */
export function toast(message: string) {
  findSeenPart()
  // The kit begins the time of the same words anew only with another duration.
  const duration = Math.max(2200, 1000 + message.length * 140) + (toasts++ % 2)
  const options = { message, wordBreak: 'break-all', duration, teleport: seenPart, role: 'alert' } as const
  showToast(options)
}

/** What dismisses each open question, the newest last. */
const open: (() => void)[] = []

/** Gives false when there was nothing to dismiss. */
export function dismiss(): boolean {
  const newest = open.at(-1)
  newest?.()
  return Boolean(newest)
}

/** An answered question fades away, unless another one follows. */
let removeAnswered = () => {}

/** Gives what the user answers, -1 when the question was dismissed. */
function ask(
  label: string,
  view: Component,
  propsFor: (answer: (index: number) => void) => object,
): Promise<number> {
  removeAnswered()
  return new Promise((resolve) => {
    const host = layer.appendChild(document.createElement('div'))
    const shown = ref(true)
    const answer = (index: number) => {
      if (!shown.value) return
      shown.value = false
      open.splice(open.indexOf(dismissThis), 1)
      removeAnswered = remove
      resolve(index)
    }
    const remove = () => {
      removeAnswered = () => {}
      app.unmount()
      host.remove()
      lookUnderFinger()
    }
    const dismissThis = () => answer(-1)
    open.push(dismissThis)
    const props = propsFor(answer)
    const app = createApp(() =>
      h(view, {
        ...props,
        'aria-label': label,
        show: shown.value,
        closeOnPopstate: false,
        // One finger moves the enlarged app, also from the grey.
        lockScroll: false,
        overlayProps: { lockScroll: false },
        onClosed: remove,
      }),
    )
    app.mount(host)
    // A dialog that has the focus is read out.
    ;(host.querySelector('input') ?? host.querySelector<HTMLElement>('.van-popup'))!.focus()
  })
}

const askDialog = (message: string, props: object, view: Component = Dialog, ends?: Promise<unknown>) =>
  ask(message, view, (answer) => {
    void ends?.then(() => answer(-1))
    return {
      ...props,
      keyboardEnabled: false,
      onCancel: () => answer(0),
      onConfirm: () => answer(1),
    }
  })

export async function alert(message: string, title?: string, button = '确定') {
  await askDialog(message, { message, title, confirmButtonText: button })
}

export const showPicture = (src: string, title: string) =>
  askDialog(title, { title, message: () => h('img', { src, alt: '' }), confirmButtonText: '完成' })

export const confirm: Dialogs['confirm'] = (message, title, [cancel, ok] = ['取消', '确定'], ends) => {
  const buttons = { showCancelButton: true, cancelButtonText: cancel, confirmButtonText: ok }
  return askDialog(message, { message, title, ...buttons }, Dialog, ends)
}

export async function prompt(message: string, placeholder = '', [cancel, ok] = ['取消', '确定']) {
  let text = ''
  const field = (onConfirm: () => void) =>
    h('label', { class: 'prompt' }, [
      message,
      h('input', {
        placeholder,
        autocomplete: 'off',
        enterkeyhint: 'done',
        // Unlike `keydown`, this doesn't come for the Enter that ends a composition.
        onKeypress: ({ key }: KeyboardEvent) => key === 'Enter' && onConfirm(),
        onInput: ({ target }: Event) => (text = (target as HTMLInputElement).value),
      }),
    ])
  const buttons = { showCancelButton: true, cancelButtonText: cancel, confirmButtonText: ok }
  const view = (props: { onConfirm: () => void }) => h(Dialog, props, () => field(props.onConfirm))
  return (await askDialog(message, buttons, view)) === 1 ? text : null
}

export const actionSheet = (choices: string[], title: string) =>
  ask(title, ActionSheet, (answer) => ({
    description: title,
    cancelText: '取消',
    actions: choices.map((name) => ({ name })),
    onSelect: (_action: unknown, index: number) => answer(index),
    'onUpdate:show': (isOpen: boolean) => isOpen || answer(-1),
  }))
