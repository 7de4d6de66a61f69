import { beforeEach, expect, test, vi } from 'vitest'
import { phone } from '../../../tests/phone'
import { useSending } from './form'

// A form that is only sent needs no page.
vi.mock('vue', async (load) => ({ ...(await load<typeof import('vue')>()), onMounted() {} }))

beforeEach(() => phone.reset())

test('what may be sent only once locks its form until it has failed, whatever else ends meanwhile', async () => {
  const sent: string[] = []
  let endCode = () => {}
  vi.stubGlobal('fetch', async (address: string, { body }: RequestInit) => {
    sent.push(`${body}`)
    if (address.endsWith('code.html')) await new Promise<void>((resolve) => (endCode = resolve))
    return Response.json({ code: body === 'text=refused' ? 202 : 0 })
  })
  const { sending, send } = useSending()
  const write = (text: string) => send('letter.html', { text }, { adds: async () => [] })

  expect((await write('refused')).ok).toBe(false)
  expect(sending.value).toBe(false)
  const code = send('code.html')
  const written = write('a')
  expect((await write('b')).ok).toBe(false)
  endCode()
  await code
  expect([(await written).ok, sending.value]).toEqual([true, true])
  expect((await write('c')).ok).toBe(false)
  expect(sent).toEqual(['text=refused', '', 'text=a'])
  vi.unstubAllGlobals()
})
