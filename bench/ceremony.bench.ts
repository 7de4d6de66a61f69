/*
 * Scrolls the ceremony home with 100 candidates in each of three awards. The sample's own answer
 * is read, its lists are lengthened, and the result is set as the fixed answer before the page
 * opens.
 */
import { test } from 'vitest'
import { CEREMONY } from '../sample/ceremony/ceremonies'
import { cycle, times } from '../sample/kit'
import { scrollsWithoutDroppedFrames } from './measure'
import { startPhoneWithPhotos } from './photos'

test('the ceremony home with 300 candidates scrolls while its tabs follow', async () => {
  const phone = await startPhoneWithPhotos()
  const { sample } = phone
  const path = `awards-${CEREMONY}.html`
  sample.play('ceremonyCandidates')
  const data: any = sample.handle('GET', path, {}, sample.session())!.data
  // Only the lists grow, by repeating their candidates. The rest of each award stays, and its
  // title is needed for the buttons below.
  for (const award of ['trust', 'product', 'science'])
    data[award].list = times(100, (index) => cycle(data[award].list, index))
  sample.answer(path, { code: 0, data })

  await phone.open('ban_jiang/award_ceremony_index_main', { unique_key: CEREMONY })
  const home = phone.screen('ban_jiang/award_ceremony_index_sub')
  for (const award of ['science', 'product', 'trust'])
    await home.getByRole('button', { name: data[award].base.title }).click()
  await scrollsWithoutDroppedFrames('ceremony home of 300 candidates', home.locator('main'))
})
