import type { Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import { eventually, startPhone } from '../phone'
import { inHurry } from '../steps'

const pause = (ms: number) => new Promise((done) => setTimeout(done, ms))

test('the second tap of a double tap counts only where it meets what the first one has met', async () => {
  const phone = await startPhone()
  const page = await phone.mount('taps')
  /** Taps where the things lie now, whatever has taken their place by then. */
  async function tap(...targets: Locator[]) {
    const boxes = await Promise.all(targets.map((target) => target.boundingBox()))
    await inHurry(phone.host, async () => {
      for (const [index, box] of boxes.entries()) {
        const { x, y, width, height } = box!
        const clickCount = targets[index] === targets[index - 1] ? 2 : 1
        await phone.host.mouse.move(x + width / 2, y + height / 2)
        await phone.host.mouse.down({ clickCount })
        await phone.host.mouse.up({ clickCount })
        await pause(150)
      }
    })
  }
  const button = (name: string) => page.getByRole('button', { name, exact: true })

  const first = button('删除').first()
  await tap(first, first)
  await page.getByText('乙丙').waitFor()
  await tap(button('关注'), button('关注'))
  await button('取消关注').waitFor()
  const agreement = page.getByRole('checkbox')
  await tap(agreement, agreement)
  await page.getByRole('checkbox', { checked: true }).waitFor()
  await tap(button('1'), button('1'), button('2'), button('3'), button('3'))
  await page.getByText('11233', { exact: true }).waitFor()
  const next = button('打开第2页')
  await tap(next, next)
  await eventually(phone.pages).toEqual(['wox_common_error', 'fixtures/taps', 'fixtures/taps'])
  expect(await page.getByText('放大').count()).toBe(0)
})
