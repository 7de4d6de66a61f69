// The journey in Firefox and WebKit, or in the one that is named: npm run browsers -- WebKit
// Debian: firefox-esr webkit2gtk-driver xvfb xauth xdotool, and gstreamer1.0-libav gstreamer1.0-plugins-bad for the video.
import { execFileSync, spawn } from 'node:child_process'
import { existsSync, mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { text } from 'node:stream/consumers'
import { SAMPLE_PASSWORD, SAMPLE_PAY_PASSWORD } from '../../sample/account/users'
import { liveOf, LIVES } from '../../sample/live/lives'
import { SELLER_LIVES, sellerLiveOf } from '../../sample/live/seller_lives'
import { newsArticles } from '../../sample/news/articles'
import type { Sample } from '../../sample/sample'
import { serveApp, startServer } from '../../sample/server'
import { balanceOf } from '../../sample/wallet/ledger'
import { people } from '../../sample/world'

/**
 * The folder's name differs between machines, so all of them are searched. If none has the
 * browser, the bare command is tried instead.
 */
const miniBrowser = readdirSync('/usr/lib')
  .flatMap((folder) => ['4.1', '4.0'].map((api) => `/usr/lib/${folder}/webkit2gtk-${api}/MiniBrowser`))
  .find(existsSync)

/** How each is started, and where its own back button is. */
const browsers: Record<string, { start: (profile: string) => string[]; back: string }> = {
  Firefox: {
    start: (profile) => ['firefox-esr', '--width', '450', '--height', '900', '--profile', profile],
    back: 'key alt+Left',
  },
  WebKit: {
    // Takes no profile; its storage is kept apart by the `HOME` that `tryIn` sets.
    start: () => [miniBrowser ?? 'MiniBrowser', '--geometry=450x900'],
    back: 'mousemove 20 20 click 1',
  },
}

/** Plays an iPhone, whose start asks for the consent, and joins the journey to the host page. */
const withJourney = (host: string) =>
  host
    .replace('<head>', `<head><script>localStorage['sample:system'] = 'ios'</script>`)
    .replace('</body>', '<script type="module" src="/journey.js"></script></body>')

/** Where Back would lead from the app. It is tapped once it shows. */
const pageBefore = `<a href="/" style="position: fixed; inset: 0">Vexa</a>
  <script>setTimeout(() => fetch('/hand', { method: 'POST', body: '200 400' }), 1000)</script>`

const { account } = people[0]!
const balanceIn = (sample: Sample) => balanceOf(sample.findUser(account)!)

/**
 * Built anew for each request of the script, so the same address brings the later steps once
 * `isCut` is set.
 */
function journeyIn(sample: Sample, isCut: boolean) {
  const facts = {
    isCut,
    title: newsArticles.find(({ writer, style }) => writer && style)!.title,
    account,
    password: SAMPLE_PASSWORD,
    payPassword: SAMPLE_PAY_PASSWORD,
    race: '珠江杯',
    goods: '红土保健砂',
    live: liveOf(sample, LIVES.onAir).title,
    sellerLive: sellerLiveOf(sample, SELLER_LIVES.onAir).title,
  }
  // The call is added to the module's own text, so the journey begins as soon as the host page has
  // loaded it.
  return `${readFileSync(join(import.meta.dirname, 'journey.js'), 'utf8')}\njourney(${JSON.stringify(facts)})`
}

/**
 * Runs one browser against a server of its own and tells whether it passed. The last report, a
 * failed launch or four minutes without an end calls `end`; the first of them counts, as a promise
 * settles only once.
 */
async function tryIn(name: string) {
  const { start, back } = browsers[name]!
  let end: (result: string) => void
  /** The server has nothing of the app any more. */
  let isCut = false
  const ended = new Promise<string>((resolve) => (end = resolve))
  const { address, sample }: { address: string; sample: Sample } = await startServer(
    0,
    async (request, response) => {
      const send = (type: string, body: string) => response.writeHead(200, { 'Content-Type': type }).end(body)
      if (request.url === '/journey.js') return send('text/javascript', journeyIn(sample, isCut))
      // `balance` is set further down, but before the browser starts, so it is there when the
      // journey asks.
      if (request.url === '/spent') return send('application/json', `${balance - balanceIn(sample)}`)
      if (request.url === '/hand') {
        const place = await text(request)
        // '100 250' becomes `mousemove 100 250 click 1`, and an empty body the browser's own back
        // command. The server waits for it, so the answer comes after the click.
        execFileSync('xdotool', (place ? `mousemove ${place} click 1` : back).split(' '))
        return response.end()
      }
      if (request.url === '/journey') {
        const step = await text(request)
        if (/^(passed|failed)/.test(step)) end(step)
        else console.log(`${name}: ${step}`)
        return response.end()
      }
      if (request.url === '/cut') isCut = true
      // The routes above go on answering after the cut, since the second run needs its script and
      // its reports. All below are dropped, and so is the `/cut` request itself.
      if (isCut) return response.destroy()
      if (request.url === '/before') return send('text/html', pageBefore)
      // Asks this server for `/index.html`, which passes on to `serveApp`; asking for `/` would
      // come back here without end.
      if (request.url === '/')
        return send('text/html', withJourney(await (await fetch(`${address}/index.html`)).text()))
      // Late styles show a page that measures itself too early.
      const isStyle = request.url!.endsWith('.css') && request.headers['sec-fetch-dest'] !== 'empty'
      // Only styles that the page itself loads wait 400 ms; those fetched by a script have the
      // destination `empty` and come at once.
      setTimeout(() => serveApp(request, response), isStyle ? 400 : 0)
    },
  )
  const balance = balanceIn(sample)
  const profile = mkdtempSync(join(tmpdir(), 'vexa-'))
  const [command, ...options] = start(profile)
  const browser = spawn(command!, [...options, `${address}/before`], {
    env: { ...process.env, HOME: profile },
    stdio: 'ignore',
    detached: true,
  })
  browser.on('error', ({ message }) => end(`failed: ${message}`))
  setTimeout(() => end('failed: no word from the browser'), 240000)
  const result = await ended
  console.log(`${name}: ${result}`)
  if (browser.pid && browser.exitCode === null) {
    // Being detached, the browser leads a process group, and the negative number ends its helper
    // processes too. The second after it lets them stop writing to the profile before that is
    // deleted.
    process.kill(-browser.pid)
    await new Promise((resolve) => setTimeout(resolve, 1000))
  }
  rmSync(profile, { recursive: true, force: true, maxRetries: 5 })
  return result === 'passed'
}

const passed = []
const named = process.argv.slice(2)
// One after the other, because they share the screen and its pointer.
for (const name of named.length ? named : Object.keys(browsers)) passed.push(await tryIn(name))
// Needed even on success: the servers and the four-minute timers would keep the process alive.
process.exit(passed.every(Boolean) ? 0 : 1)
