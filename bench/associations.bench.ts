/*
 * Times two taps in the choice of SMS recipients with 3,000 members: choosing all, and confirming
 * the choice. Each tap lands in one iframe while its effect appears in another, so answerTime
 * clicks in the first and watches the second. The recipients are then scrolled in the form.
 */
import type { Locator } from 'playwright-core'
import { test } from 'vitest'
import { BIG_OFFICE, chooseFromSheet } from '../tests/pages/associations/steps'
import { startPhone } from '../tests/pages/phone'
import { report, scrollsWithoutDroppedFrames } from './measure'

/** From a tap until the frame in which another page holds what is awaited. */
async function answerTime(button: Locator, page: string, selector: string) {
  // A trial click waits until the button can be clicked but does not click it, so that this wait
  // stays out of the time.
  await button.click({ trial: true })
  return button.evaluate(
    async (element: HTMLElement, [page, selector]) => {
      const { contentDocument } = parent.document.querySelector<HTMLIFrameElement>(`iframe[name="${page}"]`)!
      const frame = () => new Promise((resolve) => parent.requestAnimationFrame(resolve))
      const start = performance.now()
      element.click()
      // At least one frame passes before the first look, so the drawing of the next frame is part
      // of the time. The parent's frames are used, since the tap may close the button's own
      // iframe.
      do await frame()
      while (!contentDocument!.querySelector(selector!))
      return performance.now() - start
    },
    [page, selector],
  )
}

test('3,000 members become the recipients of an SMS', async () => {
  const phone = await startPhone({ as: BIG_OFFICE })
  await phone.open('messaging_send_main', { MesSign: '', MessagingCount: 5000 })
  const form = phone.screen('messaging_send_sub')
  await form.getByText('请选择号码').click()
  await chooseFromSheet(phone, '官网会员')
  const all = phone.screen('messaging_select_member_sub').getByText('全选')
  report(
    'ms for choosing all',
    await answerTime(all, 'messaging_select_member_sublist', '[aria-checked=true]'),
    100,
  )
  await phone.screen('messaging_select_member_sub').getByText('当前选择3000位').waitFor()
  const confirm = phone.screen('messaging_select_member_main').getByText('确定')
  report('ms for confirming them', await answerTime(confirm, 'messaging_send_sub', '.recipients'), 100)
  await scrollsWithoutDroppedFrames('the recipients', form.locator('.recipients'))
})
