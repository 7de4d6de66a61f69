import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { phone } from '../../../tests/phone'
import { usePagedList, type PagedListOptions } from './paged_list'

type Answer = { list: string[]; head?: string }

/** What was asked for, and how each request is answered. */
let asked: string[]
let server: (path: string) => unknown

beforeEach(() => {
  phone.reset()
  asked = []
  server = (path) => ({ list: [`${path} a`, `${path} b`] })
  vi.stubGlobal('fetch', async (address: string) => {
    const path = address.split('/').at(-1)!
    asked.push(path)
    return Response.json({ code: 0, data: await server(path) })
  })
})
afterEach(() => vi.unstubAllGlobals())

const listOf = (options: Partial<PagedListOptions<string, Answer>> = {}) =>
  usePagedList<string, Answer>({
    request: (_kind, page) => `${page}`,
    items: ({ list }) => list,
    auto: false,
    ...options,
  })

test('pages follow each other; an empty one is asked for again, a pull-down starts from the first', async () => {
  const list = listOf()
  await list.loadHome()
  await list.pullupRefresh()
  expect(list.items.value).toEqual(['1 a', '1 b', '2 a', '2 b'])
  server = () => ({ list: [] })
  await list.pullupRefresh()
  expect(list.state.finished).toBe(true)
  server = (path) => ({ list: [path] })
  await list.pullupRefresh()
  await list.pulldownRefresh()
  expect(list.items.value).toEqual(['1'])
  await list.pullupRefresh()
  expect(asked).toEqual(['1', '2', '3', '3', '1', '2'])
})

test('a list by time gets newer items in front and goes on where it was', async () => {
  const list = listOf({
    byTime: true,
    request: (kind, page, newest) => (kind === 'com_prev' ? `since ${newest}` : `${page}`),
  })
  await list.loadHome()
  server = () => ({ list: ['new'] })
  await list.pulldownRefresh()
  await list.pullupRefresh()
  expect(list.items.value).toEqual(['new', '1 a', '1 b', 'new'])
  expect(asked).toEqual(['1', 'since 1 a', '2'])
})

test('an overtaken answer is dropped; a refresh of the data around the list overtakes nothing', async () => {
  const onAnswer = vi.fn()
  const list = listOf({ onAnswer })
  const answers: ((answer: Answer) => void)[] = []
  server = () => new Promise((resolve) => answers.push(resolve))
  const loads = [list.loadHome(), list.loadHome(), list.refreshComponentData()]
  await vi.waitFor(() => expect(answers).toHaveLength(3))
  answers[2]!({ list: ['around'], head: 'head' })
  answers[1]!({ list: ['second'] })
  answers[0]!({ list: ['first'] })
  await Promise.all(loads)
  expect(list.items.value).toEqual(['second'])
  expect(list.state).toMatchObject({ loading: '', loaded: true, failed: false })
  expect(onAnswer.mock.calls).toEqual([
    [{ list: ['around'], head: 'head' }, 'com_refresh'],
    [{ list: ['second'] }, 'com_home'],
  ])
})

test('every failure ends the load: a pull-down keeps the items, a new start shows none of the old ones', async () => {
  const list = listOf()
  await list.loadHome()
  server = () => Promise.reject(new TypeError('offline'))
  expect(await list.pulldownRefresh()).toBe(false)
  expect(list.items.value).toHaveLength(2)
  expect(list.state).toMatchObject({ loading: '', failed: false })
  expect(await list.pullupRefresh()).toBe(false)
  expect(list.state).toMatchObject({ loading: '', failed: true })
  expect(await list.loadHome()).toBe(false)
  expect(list.items.value).toEqual([])
  expect(list.state).toMatchObject({ loading: '', failed: true, loaded: false })

  server = () => null // an answer without the list that the page takes from it
  await expect(list.loadHome()).rejects.toThrow()
  expect(list.state).toMatchObject({ loading: '', failed: true })
})
