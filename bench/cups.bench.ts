/*
 * Counts the pigeon pictures the hall requests before it is scrolled, then scrolls it.
 */
import { test } from 'vitest'
import { startPhone } from '../tests/pages/phone'
import { report, scrollsWithoutDroppedFrames } from './measure'

test('the hall scrolls through its hundred pigeons', async () => {
  const phone = await startPhone()
  let pictures = 0
  // Listens before the page opens, so that no early request is missed.
  phone.host.on('request', (request) => request.url().includes('/static/pigeon/') && pictures++)
  await phone.open('vexa_king_dove_main')
  const hall = phone.screen('vexa_king_dove_sub')
  // Attached is enough: the hundredth pigeon has to be in the document, not visible.
  await hall.getByText('第100名').waitFor({ state: 'attached' })
  await phone.host.waitForTimeout(1000)
  report('the hall: pictures of 100 pigeons loaded before a scroll', pictures, 30)
  await scrollsWithoutDroppedFrames('the hall', hall.locator('main'))
})
