import type { TestPhone } from '../phone'

export const OFFICE = 'vexa010000'

/** Holds a card to the phone when its scan sheet asks for one. */
export const touch = ({ host }: TestPhone, label: string, hint = '') =>
  host.locator('.outside.nfc:not(.leaving)', { hasText: hint }).getByRole('button', { name: label }).click()

export const pullAwayAt = ({ host }: TestPhone, step: string) =>
  host.evaluate(
    (step) => (phone.outside.nfc as unknown as { pullAwayAt(step: string): void }).pullAwayAt(step),
    step,
  )

/** Switches the played reader, or holds a card to it while no scan sheet asks for one. */
export const reader = ({ host }: TestPhone, ...call: ['turn', on: boolean] | ['hold', label: string]) =>
  host.evaluate(
    ([action, value]) =>
      (phone.outside.nfc as unknown as Record<string, (value: unknown) => void>)[action]!(value),
    call as [string, unknown],
  )

export async function answer(phone: TestPhone, text: string, button = '确定') {
  const dialog = phone.screen('vexa_common_confirm')
  await dialog.getByText(text).waitFor()
  await dialog.getByRole('button', { name: button }).click()
}
