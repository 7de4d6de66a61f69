/*
 * Calls the services that a page's runtime offers (notices, toasts, mini programs, usage events)
 * and checks what becomes of them. Each test takes a runtime from `startBarePhone` and calls its
 * `plugin`, `dialogs` or `app` inside the browser. The outcome is then read from the page, from
 * the settled promise or from the request that goes out.
 */
import { expect, test } from 'vitest'
import { startPhone } from '../phone'

/** A phone as it is where nobody plays the outside world. */
async function startBarePhone() {
  const started = await startPhone()
  // Emptying `outside` has to wait until it has been filled, or its filling could come afterwards
  // and undo this.
  await started.host.waitForFunction(() => phone.outside.payment)
  await started.host.evaluate(() => void (phone.outside = {}))
  const runtime = await started.host.evaluateHandle(() => phone.windows.list[0]!.frame.runtime!)
  return { host: started.host, runtime }
}

test('a notice shows its texts as they are, gives way to the next, and tells of its tap', async () => {
  const { host, runtime } = await startBarePhone()
  // Not awaited yet, because the tap comes further down. The first notice must not settle when the
  // second replaces it, or the race would yield its title.
  const tapped = runtime.evaluate(({ plugin }) =>
    Promise.race(
      ['订单已发货', '<b>出价被超过</b>'].map(async (title) => {
        await plugin.displayNotification({ title, content: '请查看', time: '现在', icon: '/icon.svg' })
        return title
      }),
    ),
  )
  const notice = host.getByRole('button', { name: '请查看' })
  await notice.getByText('<b>出价被超过</b>').waitFor()
  await notice.click()
  expect(await tapped).toBe('<b>出价被超过</b>')
  await notice.waitFor({ state: 'detached' })
})

test('of the messages that wait for their file, the newest stays', async () => {
  const { runtime } = await startBarePhone()
  const shown = runtime.evaluate(async ({ dialogs }) => {
    // Nine messages are asked for in one turn; the tenth comes as soon as a toast is in the
    // document, so a late '9' must not replace it.
    for (let count = 1; count < 10; count++) dialogs.toast(`${count}`)
    new MutationObserver((_changes, observer) => {
      if (!document.querySelector('.van-toast')) return
      observer.disconnect()
      dialogs.toast('10')
    }).observe(document.body, { childList: true, subtree: true })
    await new Promise((resolve) => setTimeout(resolve, 500))
    return document.querySelector('.van-toast')!.textContent
  })
  expect(await shown).toBe('10')
})

test('a mini program that nobody can open is refused, and usage events reach their address', async () => {
  const { host, runtime } = await startBarePhone()
  const payment = runtime.evaluate(({ plugin }) => plugin.openWXApplet('app', 'program', 'pay', 0))
  await expect(payment).rejects.toThrow('当前设备不支持微信小程序支付')

  // Waiting starts before the event is counted, as a request already sent would be missed.
  const sent = host.waitForRequest('**/statistics/events')
  await runtime.evaluate(({ app }) => app.countEvent('ShareCount', { channel: '微信' }))
  expect((await sent).postDataJSON()).toMatchObject({ event: 'ShareCount', channel: '微信' })
})
