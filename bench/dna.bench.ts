/*
 * Builds the largest DNA form, fills every ring field and times 21 keystrokes in the last one.
 */
import { expect, test } from 'vitest'
import { people } from '../sample/world'
import { startPhone } from '../tests/pages/phone'
import { median, report } from './measure'

test('a form of ten groups with ten parents each is quick to type in', async () => {
  const phone = await startPhone({ as: people[0] })
  await phone.open('dna/dna_confirm_order_main', { unique_key: 'family' })
  await phone.screen('vexa_common_confirm').getByText('确定').click()
  const form = phone.screen('dna/dna_confirm_order_sub2')
  const nineTimes = (button: HTMLElement) => {
    for (let count = 0; count < 9; count++) button.click()
  }
  // Nine clicks on top of the group already there make ten, and nine more on each add button make
  // ten parents. With one more field per group that is 10 × 11 = 110.
  await form.getByRole('button', { name: '增加一组新的亲子检测' }).evaluate(nineTimes)
  for (const add of await form.locator('.add').all()) await add.evaluate(nineTimes)
  const fields = await form.locator('.ring-field input').all()
  expect(fields).toHaveLength(110)
  for (const [index, field] of fields.entries()) await field.fill(`2026-01-${index}`)
  await form.getByText('(需对比109-已检测0)').waitFor()

  const times = await fields.at(-1)!.evaluate(async (field: HTMLInputElement) => {
    const times: number[] = []
    for (let key = 0; key < 21; key++) {
      await new Promise(requestAnimationFrame)
      const start = performance.now()
      field.value += '1'
      field.dispatchEvent(new Event('input', { bubbles: true }))
      // Lets updates queued as microtasks run. The next line then forces the layout, so a key's
      // time covers both.
      await Promise.resolve()
      field.getBoundingClientRect()
      times.push(performance.now() - start)
    }
    // Fields drawn anew would lose the focus, and the times would be those of a dead element. The
    // empty list makes the check below fail.
    return document.activeElement === field ? times : []
  })
  expect(times, 'the field keeps the focus').toHaveLength(21)
  report('DNA form of 110 rings: ms for a key', median(times), 8)
})
