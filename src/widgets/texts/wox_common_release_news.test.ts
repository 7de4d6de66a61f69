/*
 * Runs the release of an article against a small server made of stubs: uploads and articles both
 * end in one `fetch`, which records them in `posts` and answers from `answers`, or with a picture
 * address by default. The tests then compare the order and the fields of what was sent, and what
 * the user was told. Some put a second `fetch` over the first to lose an answer or an upload on
 * its way.
 */
import { phone } from '../../../tests/phone'
import { FetchingUpload } from '../../../tests/upload'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { post } from '@/core/server'
import { notUp } from '../pictures/wox_upload_image'
import { woxReleaseNews } from './wox_common_release_news'

/**
 * Taken before there is a stub, which would otherwise call itself for local pictures.
 */
const realFetch = fetch
/** What reached the server, in order: the path, and the form's fields. */
let posts: [path: string, fields: Record<string, unknown>][]
/**
 * By the last part of the path. A path without an entry succeeds.
 */
let answers: Record<string, { code: number; data?: unknown }>

beforeEach(() => {
  phone.reset()
  posts = []
  answers = {}
  vi.stubGlobal('XMLHttpRequest', FetchingUpload)
  vi.stubGlobal('fetch', async (address: string, options?: RequestInit) => {
    // Reading a local picture is no post, and must not shift the numbers in `posts`.
    if (address.startsWith('blob:')) return realFetch(address)
    const path = address.split('/').at(-1)!
    const body = options!.body as FormData | string
    posts.push([path, Object.fromEntries(typeof body === 'string' ? new URLSearchParams(body) : body)])
    // The post is already counted here, so the first upload becomes "/kept/1.jpg".
    const data = { icon: { url: `/kept/${posts.length}.jpg` } }
    return Response.json(answers[path] ?? { code: 0, data })
  })
})
afterEach(() => vi.unstubAllGlobals())

/**
 * Each call makes new local addresses. Uploads are remembered by address, even from one test to
 * the next, so a test that wants a picture to be known must go on using the same article.
 */
const article = (pictures: number) => ({
  title: '春季规程 & a=b',
  text: '费用<b>100</b>元\n& 押金',
  pictures: Array.from({ length: pictures }, (_, index) =>
    URL.createObjectURL(new Blob([`picture ${index}`])),
  ),
})
const target = {
  releasePath: 'ass-manager-article.html',
  uploadPath: 'ass-manager-image.html',
  readKeys: async (): Promise<number[] | undefined> => [],
}

test('pictures follow the text, which shows as typed', async () => {
  expect(await woxReleaseNews(post, article(2), { ...target, fields: { column: 32 } })).toMatchObject({
    ok: true,
  })
  const uploaded = posts.slice(0, 2).map(([, fields]) => (fields.myfile as File).text())
  expect(await Promise.all(uploaded)).toEqual(['picture 0', 'picture 1'])
  // The number is that of the upload among all posts, counted from 1.
  const picture = (number: number) =>
    `<p style="text-align: center;"><img style="max-width: 100%;" src="/kept/${number}.jpg" /></p>`
  expect(posts[2]).toEqual([
    'ass-manager-article.html',
    {
      title: '春季规程 & a=b',
      content: `<p>费用&lt;b&gt;100&lt;/b&gt;元<br />&amp; 押金</p>${picture(1)}${picture(2)}`,
      column: '32',
    },
  ])
})

test('lines that were copied from a table keep their columns; a tab at the start of a line makes none', async () => {
  // The first line of a table needs a tab between two texts; the lines after it need only a tab.
  // So the last row, which starts and ends with one, still belongs to the table and gets empty
  // cells at both ends.
  const rows = '名次\t鸽主\t备注\n1\t张三\t\n\t合计 1\t'
  await woxReleaseNews(post, { title: '成绩', text: `\t各位鸽友：\n${rows}\n特此公告`, pictures: [] }, target)
  const cells = (...texts: string[]) => `<tr>${texts.map((text) => `<td>${text}</td>`).join('')}</tr>`
  const table = cells('名次', '鸽主', '备注') + cells('1', '张三', '') + cells('', '合计 1', '')
  expect(posts[0]![1].content).toBe(`<p>\t各位鸽友：</p><table>${table}</table><p>特此公告</p>`)
})

test('a numbered or dotted list that was copied from Word stays a list, also right above a table without a head', async () => {
  const list = '1.\t报名\n1.2\t缴费\n（三）\t集鸽\n第十二条\t验棚\nii.\t复核\n①\t带证\n•\t带笼\nØ\t签字'
  // "2025" has too many digits for a list number and so begins the table. "1" alone would look
  // like an item, but only the first line of a table is checked for that.
  const text = `${list}\n2025\t冠军\n2026\t亚军\n1\t张三`
  await woxReleaseNews(post, { title: '规程', text, pictures: [] }, target)
  const rows = ['2025</td><td>冠军', '2026</td><td>亚军', '1</td><td>张三']
  const table = rows.map((row) => `<tr><td>${row}</td></tr>`).join('')
  expect(posts[0]![1].content).toBe(`<p>${list.replaceAll('\n', '<br />')}</p><table>${table}</table>`)
})

test('pictures can travel as fields of their own, beside the plain text', async () => {
  await woxReleaseNews(post, article(2), { ...target, textWithImages: false })
  expect(posts[2]![1]).toEqual({
    title: '春季规程 & a=b',
    content: '费用<b>100</b>元\n& 押金',
    'image[0]': '/kept/1.jpg',
    'image[1]': '/kept/2.jpg',
  })
})

test('a refused article is reported as not published', async () => {
  answers['ass-manager-article.html'] = { code: 202 }
  expect(await woxReleaseNews(post, article(0), target)).toMatchObject({ ok: false })
  expect(phone.toasts).toEqual(['文章标题为1-50个字符'])
})

test.each([
  [{ code: 210 }, '文章图片上传失败，请重新上传'],
  [{ code: 0 }, '数据异常，请稍后再试'],
])('nothing is published without a picture that the server answers with %j', async (answer, reason) => {
  answers[target.uploadPath] = answer
  const written = article(2)
  expect(await woxReleaseNews(post, written, target)).toMatchObject({ ok: false })
  // Both uploads are tried though the first has failed, and no article follows.
  expect(posts.map(([path]) => path)).toEqual([target.uploadPath, target.uploadPath])
  expect(phone.dialogs).toEqual([`有2个文件未能上传：${reason}`])
  expect(written.pictures.map((picture) => notUp.get(picture))).toEqual([reason, reason])
})

test('after a lost answer the same article is known, without another upload; another picture makes it another', async () => {
  // This is the recording stub of `beforeEach`, so a lost article is still in `posts`: it has
  // arrived, and only its answer is missing.
  const server = fetch
  let isCut = false
  vi.stubGlobal('fetch', async (address: string, options?: RequestInit) => {
    const answer = await server(address, options)
    isCut = address.endsWith(target.releasePath)
    if (isCut) throw new TypeError('lost')
    return answer
  })
  const told = {
    ...target,
    // While the line is cut the keys can't be read either. Afterwards the article's place in
    // `posts` serves as its key, here 1, behind the one upload.
    readKeys: async () =>
      isCut ? undefined : posts.flatMap(([path], place) => (path === target.releasePath ? place : [])),
  }
  const sent = article(1)
  expect(await woxReleaseNews(post, sent, told)).toMatchObject({ ok: false })
  isCut = false
  phone.choice = 0
  // The pictures are part of the subject, so this is not the article that was lost, and the user
  // is asked first.
  const longer = { ...sent, pictures: [...sent.pictures, ...article(1).pictures] }
  expect(await woxReleaseNews(post, longer, told)).toMatchObject({ ok: false })
  expect(phone.dialogs.at(-1)).toBe('刚才提交的内容可能已经送达，是否再次提交？')
  expect(await woxReleaseNews(post, sent, told)).toMatchObject({ ok: true })
  expect(posts).toHaveLength(2)
})

test('what is up before the line breaks is not uploaded again', async () => {
  const server = fetch
  let sent = 0
  vi.stubGlobal('fetch', async (address: string, options?: RequestInit) => {
    // The third upload is lost before it is recorded, so its repetition is the third post and gets
    // "3.jpg".
    if (address.endsWith(target.uploadPath) && ++sent === 3) throw new TypeError('lost')
    return server(address, options)
  })
  const written = article(3)
  phone.choice = 0
  expect(await woxReleaseNews(post, written, target)).toMatchObject({ ok: false })
  expect(await woxReleaseNews(post, written, target)).toMatchObject({ ok: true })
  // Three uploads in the first try, and only the lost one in the second.
  expect(sent).toBe(4)
  expect(posts.at(-1)![1].content).toMatch(/1\.jpg.*2\.jpg.*3\.jpg/)
})
