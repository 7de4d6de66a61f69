/*
 * Times the search page opening from the home page, and the longer list of one kind of hits
 * opening from the results.
 */
import { test } from 'vitest'
import { opensQuickly } from './measure'
import { startPhoneWithPhotos } from './photos'

test('the search opens from the home page', async () => {
  const phone = await startPhoneWithPhotos()
  const home = await phone.open('vexa_home')
  await home.locator('.news-cell').first().waitFor()
  await opensQuickly(phone, {
    kind: 'title bar with content page',
    tap: home.locator('.search-box'),
    shows: ['vexa_search_global_sub', '.kinds button'],
  })
})

test('more hits of a kind open', async () => {
  const phone = await startPhoneWithPhotos()
  const frame = await phone.open('vexa_search_global_main')
  await frame.getByRole('searchbox').fill('赛')
  // The form repeats the word typed above, so that the empty frame waits for the same search.
  // Being set, it also turns that frame's request into a POST.
  await opensQuickly(phone, {
    kind: 'title bar with content page',
    request: 'search-news-1.html',
    form: 'keyword=赛',
    tap: phone.screen('vexa_search_global_sub').getByText('更多资讯'),
    shows: ['vexa_search_classify_sub', '.news-cell'],
  })
})
