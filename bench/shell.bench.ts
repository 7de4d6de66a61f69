import { test } from 'vitest'
import { startPhone } from '../tests/pages/phone'
import { opensQuickly, report } from './measure'

test('a page opens', async () => {
  const phone = await startPhone()
  const list = await phone.open('about_list')
  await opensQuickly(phone, {
    kind: 'page',
    tap: list.getByText('更多信息'),
    shows: ['about_more_info', 'main li'],
  })
})

test('a slow phone with nothing cached reaches the home page', async () => {
  const { host } = await startPhone({ isOwn: true })
  const { origin } = new URL(host.url())
  await host.goto('about:blank')
  const devtools = await host.context().newCDPSession(host)
  await devtools.send('Network.enable')
  await devtools.send('Network.clearBrowserCache')
  const bytesASecond = 1.6e6 / 8
  await devtools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 150,
    downloadThroughput: bytesASecond,
    uploadThroughput: bytesASecond,
  })
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })

  // All that is asked for before the first news show, but pictures and the sample association's own panel.
  const asked = new Map<string, { url: string; bytes?: number }>()
  let isShown = false
  devtools.on('Network.requestWillBeSent', ({ requestId, request: { url }, type }) => {
    if (!isShown && type !== 'Image' && !/^data:|\/phone\.js|\/scene\/|\.(svg|png)$/.test(url))
      asked.set(requestId, { url })
  })
  const end = ({ requestId, encodedDataLength = 0 }: { requestId: string; encodedDataLength?: number }) =>
    Object.assign(asked.get(requestId) ?? {}, { bytes: encodedDataLength })
  devtools.on('Network.loadingFinished', end).on('Network.loadingFailed', end)

  await host.goto(origin, { waitUntil: 'commit' })
  const shown = await host.waitForFunction(
    () =>
      document
        .querySelector<HTMLIFrameElement>('iframe[name="vexa_home"]')
        ?.contentDocument?.querySelector('.news-cell') && performance.now(),
    null,
    { timeout: 60000 },
  )
  isShown = true
  while ([...asked.values()].some(({ bytes }) => bytes === undefined)) await host.waitForTimeout(100)

  // What another frame has fetched comes from the cache, without a byte.
  const sent = [...asked.values()].filter(({ bytes }) => bytes)
  if (process.env.LIST) console.table(sent)
  const seconds = `first news after ${(Number(await shown.jsonValue()) / 1000).toFixed(1)} s`
  report('home page on a slow phone: kB', sent.reduce((sum, { bytes }) => sum + bytes!, 0) / 1000, 200)
  report('home page on a slow phone: requests', sent.length, 36, seconds)
})
