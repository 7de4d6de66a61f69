import type { FrameLocator } from 'playwright-core'
import { JOBS, refereeingOf, WAITING_STAGE } from '../../../sample/referees/stages'
import type { TestPhone } from '../phone'

/** Everyone is on site, and the second referee drives. */
export function readyToDrive({ sample }: TestPhone) {
  const stage = refereeingOf(sample).stages[WAITING_STAGE - 1]!
  for (const member of stage.crew) member.isOnSite = true
  stage.crew[1]!.jobs = [JOBS.release]
  return stage
}

/** Confirms the open picker, turned to that row. */
export async function pick(page: FrameLocator, text?: string) {
  if (text) await page.getByRole('button', { name: text, exact: true }).last().dispatchEvent('click')
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await page.locator('.van-picker').waitFor({ state: 'detached' })
}

export async function fill(page: FrameLocator, values: Record<string, string>) {
  for (const [hint, value] of Object.entries(values)) await page.getByPlaceholder(hint).fill(value)
}

/** Answers the chooser that has been opened, with a picture unless a file is named. */
export async function chooseFile({ host }: TestPhone, file?: string) {
  const buffer = await host.screenshot({ clip: { x: 0, y: 0, width: 300, height: 300 } })
  const chooser = host.waitForEvent('filechooser')
  await host.getByText('从手机相册选择').click()
  await (await chooser).setFiles(file ?? { name: 'picture.png', mimeType: 'image/png', buffer })
}

export async function choosePhoto(phone: TestPhone, page: FrameLocator) {
  await page.locator('.picture-slot').click()
  await chooseFile(phone)
  await page.getByRole('button', { name: '使用照片' }).click()
  await page.locator('.picture-slot img').waitFor()
}

/** Taps a button of the dialog that shows the text. */
export async function answer({ host }: TestPhone, text: string, button = '确定') {
  const dialog = host.locator('iframe[name="vexa_common_confirm"]:visible').last().contentFrame()
  await dialog.getByText(text).waitFor()
  await dialog.getByRole('button', { name: button }).click()
  await dialog
    .getByText(text)
    .waitFor({ state: 'hidden' })
    .catch(() => {})
}
