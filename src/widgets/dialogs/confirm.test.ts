/*
 * Puts questions through `confirm` on a simulated phone and answers them by hand. A first question
 * is read from the extras of the window it creates, a later one in the same window from the event
 * fired at it. `tap` then sends the answer to the asking window, which settles the promise. The
 * map of dialogs in `confirm` outlives a single test, so the phone is reset before each.
 */
import { runtime } from '@/runtime'
import { beforeEach, expect, test } from 'vitest'
import { nextTick, ref } from 'vue'
import { phone } from '../../../tests/phone'
import { confirm, withdrawConfirm } from './confirm'

beforeEach(phone.reset)

/** The dialogs of the page, and what the user answers in one of them. */
const dialogs = () => phone.windows.filter((window) => window.address.startsWith('vexa_common_confirm'))
const tap = (index: number, dialog = dialogs()[0]!) => {
  // Both values stay the same for every question of one dialog, so its extras also serve to answer
  // a later question.
  const { CallbackViewId, CallbackEvent } = dialog.extras as Record<string, string>
  runtime.windows.find(CallbackViewId!)!.fireUnchecked(CallbackEvent!, { index, options: null })
}

test('a page asks all its questions in one window, each with a look of its own', async () => {
  const first = confirm({
    Title: '解除匹配',
    ConfirmTipText: '确认解除匹配',
    buttonsStyle: ['', 'color: red'],
  })
  expect(dialogs()[0]!.extras).toMatchObject({ Title: '解除匹配', ConfirmTipText: '确认解除匹配' })
  tap(1)
  expect(await first).toBe(1)

  const second = confirm('是否删除？')
  expect(dialogs()).toHaveLength(1)
  // The page keeps what a request leaves out, so the plain title and empty styles must be sent
  // along, or the red button of the first question would stay.
  expect(phone.fired.at(-1)).toMatchObject({
    event: 'ShowCommonConfirmView',
    detail: { Title: '温馨提示', ConfirmTipText: '是否删除？', buttonsStyle: ['', ''] },
  })
  tap(0)
  expect(await second).toBe(0)
})

test('a new question takes the place of one that was not answered', async () => {
  const first = confirm('第一个')
  const second = confirm({ ConfirmTipText: '第二个', ShowClose: false })
  expect(await first).toBe(-1)
  const [closable, mustAnswer] = dialogs()
  // `ShowClose: false` has a window id of its own, so a second window is created and the first one
  // is hidden.
  expect([closable!.shown, mustAnswer!.shown]).toEqual([false, true])
  tap(1, mustAnswer)
  expect(await second).toBe(1)
})

test('the dialog of another window with the same id is left alone', () => {
  // This id begins with the one that `confirm` uses, yet the window isn't in its map: nothing is
  // fired at it and a new dialog is created.
  const others = runtime.windows.create('vexa_common_confirm', `${runtime.window.id}_confirm_1790000005`, {})
  void confirm('是否删除？')
  expect(phone.fired).toEqual([])
  expect(dialogs().find((dialog) => dialog !== others)?.extras).toMatchObject({
    ConfirmTipText: '是否删除？',
  })
})

test('a changing text is kept up to date until its question ends', async () => {
  const seconds = ref(3)
  const tick = async () => {
    seconds.value--
    await nextTick()
    return phone.fired.filter(({ event }) => event === 'RefreshConfirmTipText').map(({ detail }) => detail)
  }
  const question = confirm({ ConfirmTipText: () => `还有${seconds.value}秒` })
  expect(dialogs()[0]!.extras).toMatchObject({ ConfirmTipText: '还有3秒' })
  expect(await tick()).toEqual([{ ConfirmTipText: '还有2秒' }])
  withdrawConfirm()
  expect(await question).toBe(-1)
  // The list holds all refreshes so far: still one, because the answer -1 has stopped the watch.
  expect(await tick()).toHaveLength(1)

  const next = confirm('是否删除？')
  tap(1, dialogs().at(-1))
  expect(await next).toBe(1)
})
