/*
 * Follows writers and readers through the column pages: applying, posting, editing the profile,
 * following and searching. Much of it is about timing: holdBack keeps an answer waiting and
 * returns the function that releases it, so a test can leave, tap again or follow while a request
 * is under way. The counts of sent requests then show whether something was posted twice or after
 * the user had left. Review times pass by moving the sample's clock, not by waiting.
 */
import { expect, test } from 'vitest'
import { REVIEW_TIME } from '../../../../sample/news/columns/columns'
import { newsOf, sampleNews } from '../../../../sample/news/news'
import { eventually, startPhone } from '../../phone'
import { holdBack, inHurry } from '../../steps'
import { answerDialog } from '../../wallet/paying'
import { choosePicture, closed, pullDown } from '../steps'

test('a fancier applies for a column, posts an article and edits the profile', async () => {
  const phone = await startPhone({ as: '10026001', start: 'vexa_my_center_main' })
  await phone.screen('vexa_my_center_main').getByText('我的专栏').click()
  const apply = phone.screen('culture_apply')
  const goOn = () => phone.screen('culture_apply_success').getByText('前往个人专栏').click()
  await apply.getByText('我要申请专栏作家').click()
  // The place is measured while the button is there, because the second press below has to land on
  // the same spot even after the button has gone.
  const agree = (await apply.getByRole('button', { name: '同意' }).boundingBox())!
  // A slow phone draws the next step late.
  await apply.locator('main').evaluate(() => {
    // The empty loop blocks the page for 250 ms. Listening in the capture phase puts it ahead of
    // the handlers on the elements inside, and once limits the delay to the first tap.
    const draw = () => {
      for (const end = Date.now() + 250; Date.now() < end;);
    }
    document.addEventListener('click', draw, { capture: true, once: true })
  })
  await inHurry(phone.host, async () => {
    // The second press comes 350 ms after the first, soon after the blocked page has drawn its
    // next step. Raw mouse clicks are used since a locator would wait for its own button.
    for (const ms of [350, 0]) {
      await phone.host.mouse.click(agree.x + agree.width / 2, agree.y + agree.height / 2)
      await phone.host.waitForTimeout(ms)
    }
  })
  // The second press may fall on a control of the next step, but it must not send the application.
  expect(phone.sent('culture-apply.html')).toEqual([])
  // Markup and & in the text show whether it is escaped: the column has to display the tags as
  // typed, and getByText would not find them if they were rendered as bold.
  await apply.getByRole('textbox').fill('<b>写&画</b>')
  await apply.getByText('确定').click()
  await goOn()
  const column = phone.screen('culture_personal_special')
  await column.getByText('<b>写&画</b>').waitFor()
  await column.getByText('您暂未发表任何文章').waitFor()
  expect(JSON.parse((await phone.stored('UserData'))!).culture).toBeTruthy()

  await phone.screen('culture_personal_special_main').getByText('发文章').click()
  const form = phone.screen('culture_report_sub')
  const article = '一夜大雪\n照常放鸽'
  const post = () => phone.screen('culture_report_main').getByText('发表').click()
  await form.getByPlaceholder('请输入文章内容').fill(article)
  await phone.back()
  await answerDialog(phone, '写好的内容不会保留', '取消')
  await form.getByPlaceholder('请输入标题').fill('雪后放鸽')
  await form.getByText('添加图片').click()
  await choosePicture(phone)
  await form.locator('img').waitFor()
  // The first draft is abandoned while its picture is still uploading. The upload is released
  // after the form has closed, and must not lead to an article then.
  const lateUpload = holdBack(phone, 'culture-image.html')
  await post()
  await eventually(() => phone.sent('culture-image.html').length).toBe(1)
  await phone.back()
  await phone.screen('culture_report_main').getByLabel('返回').click()
  await answerDialog(phone, '写好的内容不会保留')
  await closed(phone, 'culture_report_main')
  lateUpload()

  await phone.screen('culture_personal_special_main').getByText('发文章').click()
  await form.getByPlaceholder('请输入标题').fill('鸽'.repeat(51))
  await post()
  await phone.toast('文章标题不超过50个字')
  await form.getByPlaceholder('请输入标题').fill('雪后放鸽')
  await form.getByPlaceholder('请输入文章内容').fill(article)
  await form.getByText('诗情画意').click()
  await form.getByText('添加图片').click()
  await choosePicture(phone)
  await form.locator('img').waitFor()
  // Now the form stays open during the upload. A second tap on 发表 has to be met with the toast,
  // not with another upload or article. The count of 2 above the release includes the upload of
  // the abandoned draft.
  const upload = holdBack(phone, 'culture-image.html')
  await post()
  await eventually(() => phone.sent('culture-image.html').length).toBe(2)
  await phone.back()
  await post()
  await phone.toast('正在提交，请耐心等待')
  phone.sample.lose('culture-article.html')
  upload()
  await column.getByText('审核中').waitFor()
  // toMatchObject wants arrays of equal length, so this also proves that neither the abandoned
  // draft nor the second tap posted anything. The img tag shows that the uploaded picture became
  // part of the content.
  expect(phone.sent('culture-article.html')).toMatchObject([
    { flag: '4', content: expect.stringContaining('<img') },
  ])
  // The article is the writer's own until the review is over: just before REVIEW_TIME passes,
  // another title still leads the news.
  expect(newsOf(phone.sample)[0]!.title).not.toBe('雪后放鸽')
  phone.sample.clock.advance(REVIEW_TIME)
  expect(newsOf(phone.sample)[0]!.title).toBe('雪后放鸽')

  // Word for word the same once more, which a refusal doesn't publish.
  await phone.screen('culture_personal_special_main').getByText('发文章').click()
  await form.getByPlaceholder('请输入标题').fill('雪后放鸽')
  await form.getByPlaceholder('请输入文章内容').fill(article)
  phone.sample.answer('culture-article.html', { code: 108 })
  await post()
  await phone.toast('操作失败')
  // Calling answer without a body ends the refusal set above. This post is held so that the user
  // can try to leave while it runs.
  const answer = holdBack(phone, 'culture-article.html')
  phone.sample.answer('culture-article.html')
  await post()
  // One accepted, one refused and the one under way make three.
  await eventually(() => phone.sent('culture-article.html')).toHaveLength(3)
  await phone.back()
  await phone.back()
  await phone.host.getByText('正在提交，离开后看不到结果，是否离开？').waitFor()
  // The answer arrives while the question is open. The dialog has to vanish by itself and the form
  // has to close, with no fourth post.
  answer()
  await phone.host.locator('.van-dialog').waitFor({ state: 'detached' })
  await closed(phone, 'culture_report_main')
  expect(phone.sent('culture-article.html')).toHaveLength(3)

  await column.locator('.writer-row').click()
  await phone.screen('culture_personal_detail').getByText('修改').click()
  // The edit form loads the present text late, so filling in the new one earlier could be
  // overwritten.
  await eventually(() => apply.getByRole('textbox').inputValue()).toBe('<b>写&画</b>')
  await apply.getByText('上传头像').click()
  await choosePicture(phone)
  await apply.getByText('使用照片').click()
  // Until it is sent, the chosen picture is shown from a data URL. After saving, the column shows
  // a file from uploads instead.
  await apply.locator('img[src^="data:"]').waitFor()
  await apply.getByRole('textbox').fill('只写真事')
  await apply.getByText('确定').click()
  await phone.screen('culture_apply_success').getByText('修改成功').waitFor()
  await goOn()
  await column.getByText('只写真事').waitFor()
  await column.locator('.writer-avatar img[src*="uploads"]').waitFor()
  await closed(phone, 'culture_personal_detail')
  await phone.back()
  // One step back from the column reaches the centre, so the pages used for applying and editing
  // haven't piled up beneath it.
  await eventually(phone.pages).toEqual(['vexa_my_center_main'])
})

test('the line in use of a long article stays above the keyboard, and a tap moves nothing', async () => {
  const phone = await startPhone({ as: '10026001' })
  await phone.open('culture_report_main')
  const form = phone.screen('culture_report_sub')
  const text = form.getByPlaceholder('请输入文章内容')
  const scrolled = () => form.locator('main').evaluate(({ scrollTop }) => scrollTop)
  await text.click()
  // The smaller viewport plays the part of a keyboard that covers the lower half of the screen.
  await phone.host.setViewportSize({ width: 375, height: 367 })
  await phone.host.keyboard.insertText('风向偏北\n'.repeat(30))
  await eventually(scrolled).toBeGreaterThan(400)
  const before = await scrolled()
  // The words go into the last line, which is empty, and move nothing. The line break adds one
  // line, hence 24 pixels more and not 48.
  for (const words of ['又一行', '\n']) await phone.host.keyboard.insertText(words)
  await eventually(scrolled).toBe(before + 24)

  await text.blur()
  // The position counts from the top of the field, not of the screen, so the scrolled distance is
  // added to hit a visible line. Each line has 5 characters with its break, so a caret beyond 50
  // lies past the tenth line.
  await text.click({ position: { x: 20, y: before + 100 } })
  expect(await text.evaluate((field: HTMLTextAreaElement) => field.selectionEnd)).toBeGreaterThan(50)
  // A fixed wait, because eventually would succeed at once and miss a jump that comes a little
  // later.
  await phone.host.waitForTimeout(100)
  expect(await scrolled()).toBe(before + 24)
  await form.getByText('添加图片').click()
  await phone.host.getByText('从手机相册选择').waitFor()
})

test('a reader reaches a column from an article and follows it, also after a failure', async () => {
  const phone = await startPhone({ as: '10026002' })
  const reader = await phone.open('read_news', {
    unique_key: sampleNews.find(({ name }) => name)!.unique_key!,
  })
  await reader.locator('.news-author-head').click()
  const column = phone.screen('culture_personal_special_look')
  // Reads the last number in the footer of the writer's row. The default is the column, but the
  // profile has the same row and can be passed instead.
  const followers = (page = column) => page.locator('.writer-row footer b').last().innerText().then(Number)
  const before = await followers()

  phone.sample.answer(/follow-author/, { code: 108 })
  await column.getByRole('button', { name: '关注' }).click()
  await phone.toast('操作失败')
  phone.sample.answer(/follow-author/)
  // An answer that comes while he follows is older than that.
  phone.sample.delay(/^culture-author-detail/, 1000)
  await pullDown(column)
  phone.sample.delay(/follow-author/, 1000)
  // The column is being renewed when the user follows. If the older answer were taken over on
  // release, the count would fall back to before, so before + 1 is expected after it.
  const renew = holdBack(phone, /^culture-author-detail/)
  // 已关注 contains 关注, so without exact the button would also match once the writer is followed.
  await column.getByRole('button', { name: '关注', exact: true }).click()
  await column.getByText('已关注').waitFor()
  renew()
  await eventually(followers).toBe(before + 1)

  await column.locator('.writer-avatar').click()
  const profile = phone.screen('culture_personal_detail')
  await profile.getByText('已关注').click()
  await eventually(() => followers(profile)).toBe(before)
  await phone.back()
  // Unfollowing happened on the profile, and the column beneath it has to show the new count and
  // button too.
  await eventually(followers).toBe(before)
  await column.getByRole('button', { name: '关注', exact: true }).waitFor()

  // Reader and column lead to one another as often as the user likes.
  await column.locator('.news-cell').first().click()
  // Fixes the reader's Date.now one minute ahead, so that code there which compares times takes
  // the earlier tap as long past.
  await reader.locator('main').evaluate(() => {
    const later = Date.now() + 60_000
    Date.now = () => later
  })
  await reader.locator('.news-author-head').click()
  // A trial click checks that the cell can be tapped without tapping it, which shows that the
  // column is in front again before the pages are counted.
  await column.locator('.news-cell').first().click({ trial: true })
  const columns = (await phone.pages()).filter((page) => page === 'culture_personal_special_look_main')
  expect(columns).toHaveLength(1)
})

test('the strip of a feed leads to all writers and their search', async () => {
  const phone = await startPhone()
  const data = { news: sampleNews.slice(0, 3), author: [{ account: '10026003', name: '老赵爱鸽' }] }
  phone.sample.answer('home-culture.html', { code: 0, data })
  const writers = [50, 300].map((length) => ({
    account: `${length}`,
    name: '老赵',
    intro: '鸽'.repeat(length),
  }))
  phone.sample.answer('culture-author-recommend.html', { code: 0, data: writers })
  const feed = await phone.mount('feed_with_writers')
  await feed.locator('.news-cell:first-child + .writers-strip').getByText('老赵爱鸽').waitFor()
  await feed.getByText('全部作家').click()
  await phone.screen('culture_auther').getByText('请输入要查找的作家名字').click()

  const field = phone.screen('culture_search').getByRole('searchbox')
  const results = phone.screen('culture_search_sub')
  await results.getByText('推荐作家').waitFor()
  // Runs in the page and turns the drawn height into a number of lines. Rounding evens out
  // fractions of a pixel.
  const linesOf = (intro: HTMLElement) =>
    Math.round(intro.clientHeight / parseFloat(getComputedStyle(intro).lineHeight))
  const intros = await results.locator('.writer-row p').all()
  expect(await Promise.all(intros.map((intro) => intro.evaluate(linesOf)))).toEqual([3, 2])
  // Each entry holds the keyword, the expected rows and the expected notes. 'a&b' finds nobody, so
  // the note appears above the two recommended writers. An empty keyword brings back those two
  // without a note.
  for (const [keyword, rows, note] of [
    ['江南', 4, 0],
    ['a&b', 2, 1],
    ['', 2, 0],
  ] as const) {
    await field.fill(keyword)
    await field.press('Enter')
    await eventually(() =>
      Promise.all([
        results.locator('.writer-row').count(),
        results.getByText(`暂无“${keyword}”相关信息`).count(),
      ]),
    ).toEqual([rows, note])
  }
})
