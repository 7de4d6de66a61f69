import { nextTouch } from '../taps'
import type { KeyValueStore, Runtime, Settings, ShareContent } from '../types'
import { audioFor } from './devices/audio'
import { dialogsFor, dismissDialog, loadDialogs } from './dialogs'
import { fetchPage, isPageName } from './documents'
import { files } from './stores/files'
import { keepAboveKeyboard } from './devices/keyboard'
import { locationFor } from './devices/location'
import { mediaFor } from './devices/media'
import { setOrientation } from './devices/orientation'
import { download, model, system, systemVersion } from './devices/system'
import { connection, watchLine } from './network'
import type { Outside } from './outside'
import { pluginFor, tagsFor } from './plugin'
import { contentChanged } from './second_taps'
import { scannerFor } from './devices/scanner'
import { openSecrets, openStore } from './stores/storage'
import { chooseVersion, keepDeployed, running, startNewest } from './versions'
import { videoFor } from './video'
import { keepScreenOn } from './devices/wake_lock'
import { isWebAddress, WebWindow } from './web_view'
import { Windows, type PhoneWindow } from './windows'

/** The browser plays the phone: it holds the windows, the stores and the device services of the app. */
export class Phone {
  readonly storage = openStore('app:')
  readonly pageStorage = openStore('web:')
  secrets!: KeyValueStore
  readonly windows: Windows
  /** Whoever runs the app in a browser can play here what a browser can't do. */
  outside: Outside = {}
  private lineOf: ReturnType<typeof watchLine>

  constructor(
    private screen: HTMLElement,
    private settings: Settings,
  ) {
    this.lineOf = watchLine(settings.HTTP_BASE_URL, () => this.onServerFound(this.windows.list, true))
    this.windows = new Windows(screen, (window) => this.runtimeFor(window))
    this.windows.dismissDialog = dismissDialog
  }

  async start(named: string) {
    // The first request needn't wait for its connection.
    const { HTTP_BASE_URL: href } = this.settings
    const link = { rel: 'preconnect', href, crossOrigin: 'use-credentials' }
    document.head.append(Object.assign(document.createElement('link'), link))
    // Where the browser keeps nothing, the deployed version runs.
    await chooseVersion().catch(() => {})
    // Else the browser may delete what the app keeps when the disk runs full. Firefox would ask the user.
    if (!navigator.userAgent.includes('Firefox')) void navigator.storage?.persist?.().catch(() => {})
    // The entry page needs no secrets: it starts while they are read.
    this.windows.prepared = openSecrets().then((secrets) => (this.secrets = secrets))
    // Others put marks of their own behind the address.
    const page = named !== 'index' && (await isPageName(named)) ? named : 'index'
    if (page !== 'index') await this.windows.prepared
    this.listenToDevice()
    keepAboveKeyboard()
    this.windows.open(page, 'H5zq8v2tx', {
      styles: {},
      show: { autoShow: true, aniShow: 'none', duration: 0 },
      waiting: { autoShow: false, title: '', duration: 0 },
    })
    if (page === 'index') this.windows.startWith(['vexa_index', 'vexa_home'])
    else {
      this.windows.keepSpares()
      this.app.closeSplash()
    }
  }

  private onServerFound(losers: PhoneWindow[], wasOut = false) {
    for (const window of losers)
      if (window.unreachable) window.reload()
      else {
        if (wasOut) window.fire('online')
        window.fire('ServerFound')
      }
    void loadForLater().catch(() => {})
  }

  private runtimeFor(window: PhoneWindow): Runtime {
    const { windows } = this
    const lookForServer = this.lineOf(() => this.onServerFound([window]))
    const outside = () => this.outside
    const secrets = () => this.secrets
    return {
      window,
      windows: {
        all: () => [...windows.list],
        top: () => windows.topWindow(),
        find: (id) => windows.find(id, window),
        open: (address, id, mode) => windows.open(address, id, mode),
        create: (address, id, style, extras) => windows.create(address, id, style, extras),
        openLater: (ms, address, id, mode) => void setTimeout(() => windows.open(address, id, mode), ms),
        expect: (page) => windows.expect(page),
        createWeb: (address, id, style, events) => new WebWindow(windows, address, id, style, events),
      },
      storage: this.storage,
      pageStorage: this.pageStorage,
      get secrets() {
        return secrets()
      },
      dialogs: dialogsFor(window, windows),
      network: {
        connection,
        lost: (again) => {
          const stop = window.listen('ServerFound', () => (stop(), again?.()))
          lookForServer()
        },
      },
      device: this.device,
      media: this.media,
      video: videoFor(window),
      audio: audioFor(window),
      location: locationFor(this.settings, () => this.outside),
      scanner: scannerFor(window, this),
      files,
      app: this.app,
      plugin: this.plugin,
      tags: this.tags,
      get push() {
        return outside().push
      },
      get payment() {
        return outside().payment
      },
      settings: this.settings,
      on: (event, handler) => window.listen(event, handler),
      onUnchecked: (event, handler) => window.listen(event, handler),
      whenOpened: (start) => windows.whenOpened(window, start),
      ready: () => window.becomeReady(),
      onBack(handler) {
        window.backHandlers.push(handler)
        return () => void (window.backHandlers = window.backHandlers.filter((other) => other !== handler))
      },
      back: () => window.closed || windows.leave(window.root),
      onClose: (handler) => window.whenClosed(handler),
      keepScreenOn: (on) => keepScreenOn(window, on && !window.closed),
      contentChanged,
      async carryOut(address, request, note) {
        const send = async () => {
          const response = await fetch(address, request)
          const headers = Object.fromEntries(response.headers)
          return { status: response.status, headers, text: await response.text() }
        }
        // What a page sends while it closes has waited for its turn.
        const answering = window.closed ? window.carrying.then(send, send) : send()
        window.carrying = answering
        const answered = await answering.catch(() => undefined)
        if (!window.closed) return answered ?? answering
        windows.list[0]?.fire('OutlivedPage', { answered, note })
        // Whoever waited for it is gone.
        return new Promise(() => {})
      },
      report(address, headers, body) {
        const method = body === undefined ? 'GET' : 'POST'
        fetch(address, { method, headers, body, keepalive: true, credentials: 'include' }).catch(() => {})
      },
    }
  }

  private device: Runtime['device'] = {
    system,
    systemVersion,
    model,
    get id() {
      const store = openStore('device:')
      if (!store.getItem('id')) store.setItem('id', crypto.getRandomValues(new Uint32Array(4)).join('-'))
      return store.getItem('id')!
    },
    screen: () => ({ width: this.screen.clientWidth, height: this.screen.clientHeight }),
    safeArea() {
      const probe = document.body.appendChild(document.createElement('div'))
      probe.style.cssText =
        'position:fixed;visibility:hidden;padding:env(safe-area-inset-top) 0 env(safe-area-inset-bottom)'
      const { paddingTop, paddingBottom } = getComputedStyle(probe)
      probe.remove()
      return { top: parseFloat(paddingTop), bottom: parseFloat(paddingBottom) }
    },
    // An installed app lies below the status bar, unless the phone says otherwise.
    get immersedStatusBar() {
      return (
        matchMedia('(display-mode: fullscreen), (display-mode: standalone)').matches &&
        this.safeArea().top > 0
      )
    },
    get isEnlarged() {
      return visualViewport!.scale > 1.01
    },
    setStatusBarStyle(style) {
      const bar = document.querySelector<HTMLMetaElement>('meta[name="theme-color"]')!
      bar.content = style === 'light' ? '#000000' : '#f2f2f2'
    },
    setOrientation,
    copyText: (text) => copyText(text),
    saveToGallery: (dataUrl, fileName) => saveToGallery(dataUrl, fileName, this.windows),
    dial: (number) => void (location.href = `tel:${number}`),
    share: (content) => share(content, this.windows),
    openInBrowser: (address) => void (isWebAddress(address) && window.open(address, '_blank', 'noopener')),
    openApp: (address) =>
      this.outside.payment?.openApp(address) ?? Promise.reject(new Error('当前设备不支持打开其他应用')),
  }

  private plugin = pluginFor(this)
  private tags = tagsFor(this)
  private media = mediaFor(this)

  private app: Runtime['app'] = {
    get version() {
      return running.version
    },
    get versionCode() {
      return running.version.split('.', 3).reduce((code, part) => code * 100 + parseInt(part), 0)
    },
    get resourceVersion() {
      return running.version
    },
    closeSplash: () => {
      const splash = document.querySelector<HTMLElement>('.splash')
      if (!splash) return
      splash.style.cssText = 'opacity: 0; pointer-events: none'
      setTimeout(() => splash.remove(), 150)
      setTimeout(() => this.windows.keepSpares(), 500)
      setTimeout(() => void loadForLater().catch(() => {}), 1000)
    },
    restart: () => location.reload(),
    startNewest,
    quit: () => {
      this.windows.closeAll()
      window.close()
      // An installed app, or the browser's tab, may stay: the next Back leaves it. No step at all would load it anew.
      if (history.state) history.go(-history.state)
      this.screen.addEventListener('pointerdown', this.app.restart)
      document.addEventListener('visibilitychange', () => document.hidden || this.app.restart())
    },
    mayLeave: () => void (this.windows.mayLeave = true),
    countEvent: (event, attributes) => {
      const fields = { ...attributes, event, version: running.version, system }
      navigator.sendBeacon(this.settings.HTTP_USAGE_EVENT_URL, new URLSearchParams(fields))
    },
  }

  /** The browser's back button plays the device's back key; a hidden tab is an app in the background. */
  private listenToDevice() {
    const { windows } = this
    /** The entries that Back has left: one for each page in use, or more where the arrow has closed some. */
    let place = Number(history.state)
    /** A browser's back button skips entries that were made without a tap since it was last used. */
    let isTapped = false
    const addEntries = () => {
      while (isTapped && place < windows.inUse.length) history.pushState(++place, '')
    }
    // The page asks for its data first. Later, the browser would keep the new page as the picture for a swipe back.
    windows.onOpen = () => setTimeout(addEntries)
    windows.onTap = () => {
      isTapped = true
      setTimeout(addEntries)
    }
    addEventListener('popstate', ({ state, hasUAVisualTransition }) => {
      const isBack = state < place
      place = Number(state)
      isTapped = false
      if (!isBack) return
      windows.mayLeave = false
      windows.back(hasUAVisualTransition)
      // What Back has not closed keeps its entry.
      const due = windows.mayLeave ? 0 : Math.max(place, windows.inUse.length)
      if (due !== place) history.go(due - place)
    })
    addEventListener('storage', async ({ key }) => {
      if (!key?.startsWith('app:')) return
      await this.windows.prepared
      // Late news can be old.
      const value = localStorage.getItem(key)
      this.windows.list[0]?.fire('StoredElsewhere', { key: key.slice('app:'.length), value })
    })
    document.addEventListener('visibilitychange', () => {
      this.windows.list.forEach((window) => window.fire(document.hidden ? 'pause' : 'resume'))
    })
  }
}

/** First what tells the user that the network is gone, then the whole app. */
async function loadForLater() {
  await loadDialogs()
  for (const page of ['network_connection', 'wox_common_error']) await fetchPage(page)
  await keepDeployed()
}

/** Galleries also show what was downloaded, but an iPhone's takes pictures from the share sheet alone. */
async function saveToGallery(dataUrl: string, fileName: string, windows: Windows) {
  const picture = await (await fetch(dataUrl)).blob()
  const file = new File([picture], fileName, { type: picture.type })
  if (system === 'ios' && navigator.canShare?.({ files: [file] })) {
    if (await shareFile(file, windows)) return true
    // The picture has taken so long that its tap no longer counts.
    const { alert } = await loadDialogs()
    await windows.ask(() => alert('图片已生成', undefined, '保存图片'))
    if (await shareFile(file, windows)) return true
  }
  if (system === 'ios' || !download) {
    const { showPicture } = await loadDialogs()
    await windows.ask(() => showPicture(dataUrl, '长按图片，保存到相册'))
    return false
  }
  download(picture, fileName)
  return true
}

/** Gives false when the browser refuses. Who closes the sheet has saved nothing, which is a failure. */
async function shareFile(file: File, { list }: Windows) {
  try {
    // iOS 15 doesn't tell that the picture is saved.
    const touched = nextTouch(...list.map(({ frame }) => frame.contentDocument))
    await Promise.race([navigator.share({ files: [file] }), touched])
    return true
  } catch (error) {
    if ((error as Error).name === 'AbortError') throw error
    return false
  }
}

async function share({ link, title, description }: ShareContent, windows?: Windows): Promise<boolean> {
  if (!navigator.share) return false
  // On Android, a chat gets the text and the address alone.
  const text = system === 'android' ? [title, description].filter(Boolean).join('\n') : description
  const isTapped = navigator.userActivation?.isActive
  try {
    await navigator.share({ url: link, title, text })
  } catch (error) {
    const { name } = error as Error
    // Who closes the sheet has had the choice.
    if (name !== 'NotAllowedError' || isTapped || !windows) return name === 'AbortError'
    // The link has taken so long that its tap no longer counts.
    const { confirm } = await loadDialogs()
    const answer = await windows.ask(() => confirm('分享链接已生成', undefined, ['取消', '分享']))
    return answer !== 1 || share({ link, title, description })
  }
  return true
}

async function copyText(text: string) {
  try {
    await navigator.clipboard.writeText(text)
  } catch {
    const field = document.body.appendChild(document.createElement('textarea'))
    field.value = text
    field.select()
    const copied = document.execCommand('copy')
    field.remove()
    if (!copied) throw new Error('The clipboard is not available')
  }
}
