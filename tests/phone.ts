/*
 * Stands in for the app's runtime in module tests: windows, stores, dialogs and device services
 * live in memory, with no phone behind them. The tested module calls `runtime`; what it does is
 * noted in `phone`, where a test reads it and sets what comes next, such as `choice` or
 * `connection`. Both share one list of windows and one current page. `reset` replaces these and
 * clears the stores, so a window or array taken before it is out of date afterwards.
 */
import type {
  AppWindow,
  ConnectionType,
  Extras,
  NativePlugin,
  Runtime,
  ShowMode,
  WebPageEvents,
  WindowStyle,
} from '@/runtime/types'
import settings from '../settings.json'

/** In module tests this phone takes the real one's place. Tests read here what the module did, and reset it. */
export const phone = {
  toasts: [] as string[],
  /** Alerts, confirmations and action sheets, by their message or title. */
  dialogs: [] as string[],
  /** Where the user taps in them. */
  choice: 1,
  connection: 'wifi' as ConnectionType,
  /** The window of the tested page. */
  page: undefined as unknown as TestWindow,
  windows: [] as TestWindow[],
  /** The pages of the web that were opened; tests play their events. */
  webPages: [] as { window: TestWindow; events: WebPageEvents }[],
  fired: [] as { window: string; event: string; detail?: unknown }[],
  /** The other services that were asked for, with their arguments. */
  calls: [] as [service: string, ...values: unknown[]][],
  /** What the page does once the server answers. */
  lost: new Set<() => void>(),

  // Copies and empties the set before calling anything. A callback that fails again adds itself
  // anew through `lost`, and in the live set this loop would meet it again without end.
  findServer() {
    const lost = [...phone.lost]
    phone.lost.clear()
    for (const again of lost) again()
  },

  reset() {
    phone.lost.clear()
    Object.assign(phone, {
      toasts: [],
      dialogs: [],
      choice: 1,
      connection: 'wifi',
      fired: [],
      calls: [],
      webPages: [],
    })
    // Only marks the old windows; going through `close` would run their handlers in the middle of
    // the reset.
    for (const window of phone.windows) window.closed = true
    phone.page = new TestWindow('test_page', 'test_page')
    phone.windows = [phone.page]
    for (const store of [runtime.storage, runtime.pageStorage, runtime.secrets]) store.clear()
  },
}

export class TestWindow implements AppWindow {
  title = ''
  parent: TestWindow | null = null
  shown = false
  closed = false
  unreachable = false
  busy = false
  onTop = true
  handlers: [event: string, handler: (detail: any) => void][] = []
  closeHandlers: (() => void)[] = []

  constructor(
    readonly address: string,
    readonly id: string,
    public style: WindowStyle = {},
    readonly extras: Extras = {},
  ) {}

  show() {
    this.shown = true
  }
  hide() {
    this.shown = false
  }
  /**
   * `closed` is set before the handlers run, so one that calls `close` again returns at once. The
   * window then leaves the list, and its children follow with handlers of their own.
   */
  close() {
    if (this.closed) return
    this.closed = true
    this.closeHandlers.forEach((handler) => handler())
    phone.windows = phone.windows.filter((window) => window !== this)
    phone.windows.filter((window) => window.parent === this).forEach((child) => child.close())
  }
  append(child: AppWindow) {
    ;(child as TestWindow).parent = this
    child.show()
  }
  reload() {}
  setStyle(style: WindowStyle) {
    this.style = { ...this.style, ...style }
  }
  /**
   * Noted even if nobody listens. The two events about covering also switch `onTop`, before the
   * handlers run, so these already see the new value.
   */
  fire(event: string, detail?: unknown) {
    phone.fired.push({ window: this.id, event, detail })
    if (event === 'WindowOnTop' || event === 'WindowCovered') this.onTop = event === 'WindowOnTop'
    for (const [name, handler] of this.handlers) if (name === event) handler(detail)
  }
  fireUnchecked = this.fire
}

const noMap = () => Promise.reject(new Error('No map service'))

/**
 * Each call makes a separate map, so the three stores don't share keys. A missing key gives
 * `null`, while an empty string that was stored comes back as it is.
 */
function memoryStore(): Runtime['storage'] {
  const items = new Map<string, string>()
  const getItem = (key: string) => items.get(key) ?? null
  return {
    getItem,
    getNewest: getItem,
    setItem: (key, value) => void items.set(key, value),
    isKept: () => true,
    removeItem: (key) => void items.delete(key),
    clear: () => items.clear(),
    keys: () => [...items.keys()],
  }
}

const record =
  (service: string) =>
  (...values: unknown[]) =>
    void phone.calls.push([service, ...values])

/**
 * Without a callback the loss is only noted. The set holds the same function once, however often
 * it is added, and `findServer` calls it later.
 */
function lost(again?: () => void) {
  if (again) phone.lost.add(again)
  phone.calls.push(['lost'])
}

/**
 * Answers at once with the `choice` set beforehand, so a test has to set it before the module
 * asks.
 */
async function ask(text: string) {
  phone.dialogs.push(text)
  return phone.choice
}

function create(address: string, id: string, style: WindowStyle, extras?: Extras) {
  const window = new TestWindow(address, id, style, extras)
  phone.windows.push(window)
  return window
}

function open(address: string, id: string, mode: ShowMode) {
  const window = create(address, id, mode.styles, mode.extras)
  if (mode.show.autoShow) window.show()
  return window
}

/**
 * Keeps hold of the page that is current now: the returned function takes the handler off that
 * page even after a reset. It filters into a new array, which leaves a loop in `fire` undisturbed,
 * and removes every entry with the same event and handler.
 */
function listen(event: string, handler: (detail: any) => void) {
  const { page } = phone
  page.handlers.push([event, handler])
  return () =>
    void (page.handlers = page.handlers.filter(([name, other]) => name !== event || other !== handler))
}

export const runtime: Runtime = {
  // Read anew on each access, because `reset` puts another page in place.
  get window() {
    return phone.page
  },
  windows: {
    all: () => [...phone.windows],
    top: () => phone.windows.findLast((window) => !window.parent),
    // Also finds a window whose id ends in an underscore and ten digits: `find('order')` matches
    // `order_1700000000`, but not `order_17`. Of several matches the last created wins.
    find: (id) =>
      phone.windows.findLast((window) => window.id.replace(/_\d{10}$/, '') === id || window.id === id),
    open,
    create,
    openLater: (ms, address, id, mode) => void setTimeout(() => open(address, id, mode), ms),
    expect() {},
    // `load` is added to the very window that stands in `webPages`, and only changes its address.
    // Nothing is fetched, and a test has to call `events` itself.
    createWeb(address, id, style, events) {
      const window = create(address, id, style)
      phone.webPages.push({ window, events })
      return Object.assign(window, { load: (address: string) => void Object.assign(window, { address }) })
    },
  },
  storage: memoryStore(),
  pageStorage: memoryStore(),
  secrets: memoryStore(),
  dialogs: {
    toast: (message) => void phone.toasts.push(message),
    alert: async (message) => void phone.dialogs.push(message),
    confirm: ask,
    // Choice 1 gives an empty input; any other choice counts as cancelled and gives `null`.
    prompt: async (message) => ((await ask(message)) === 1 ? '' : null),
    actionSheet: (_choices, title = '') => ask(title),
    waiting: () => ({ setText() {}, close() {} }),
    closeWaiting() {},
  },
  network: { connection: () => phone.connection, lost },
  location: {
    position: noMap,
    locate: noMap,
    fromGps: (point) => point,
    addressesOf: noMap,
    search: noMap,
    suggest: noMap,
    cityPosition: noMap,
    forecast: noMap,
    correctTrack: noMap,
  },
  media: {
    permission: () => 'undetermined',
    capture: async () => undefined,
    pick: async () => [],
    fileOf: () => undefined,
  },
  scanner: {
    // Starting reports 'missing' before `start` returns, so a module has to cope with a failure
    // that comes at once.
    create: (_place, { failed }) => ({ start: () => failed('missing'), stop() {}, close() {} }),
    readPicture: async () => undefined,
  },
  device: {
    system: 'android',
    systemVersion: '14',
    model: 'Test',
    id: 'test-device',
    screen: () => ({ width: 375, height: 812 }),
    safeArea: () => ({ top: 0, bottom: 0 }),
    immersedStatusBar: false,
    isEnlarged: false,
    setStatusBarStyle: record('setStatusBarStyle'),
    setOrientation: record('setOrientation'),
    copyText: async (text) => record('copyText')(text),
    async saveToGallery(dataUrl, fileName) {
      record('saveToGallery')(dataUrl, fileName)
      return true
    },
    dial: record('dial'),
    async share(content) {
      record('share')(content)
      return true
    },
    openInBrowser: record('openInBrowser'),
    openApp: async (address) => record('openApp')(address),
  },
  app: {
    resourceVersion: '1.0.0',
    version: '1.0.0',
    versionCode: 10000,
    closeSplash: record('closeSplash'),
    restart: record('restart'),
    startNewest: () => false,
    quit: record('quit'),
    mayLeave: record('mayLeave'),
    countEvent: record('countEvent'),
  },
  payment: {
    channels: async () => ['wxpay', 'alipay', '14', '15'].map((id) => ({ id, serviceReady: true })),
    request: async (channel, orderText) => record('payment')(channel, orderText),
  },
  // Tests put in the actions that they need.
  video: {} as Runtime['video'],
  audio: {} as Runtime['audio'],
  plugin: {} as NativePlugin,
  tags: {} as Runtime['tags'],
  settings,
  on: listen,
  onUnchecked: listen,
  // Runs the start right away, without waiting for an opening to end.
  whenOpened: (start) => start(),
  ready() {},
  onBack: () => () => {},
  back: () => phone.page.close(),
  onClose: (handler) => void phone.page.closeHandlers.push(handler),
  keepScreenOn: record('keepScreenOn'),
  contentChanged() {},
  // Goes through the global `fetch`, so a test that stubs it decides the answer. The body is read
  // to its end before this resolves.
  async carryOut(address, request) {
    const response = await fetch(address, request)
    return {
      status: response.status,
      headers: Object.fromEntries(response.headers),
      text: await response.text(),
    }
  },
  report: record('report'),
}

// Has to come last: `reset` uses the class and the stores of `runtime`, which don't exist until
// the lines above have run.
phone.reset()
