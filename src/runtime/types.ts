/** Everything that a page can ask of the phone. Pages know nothing else of what runs them. */
export interface Runtime {
  /** The page's own window. */
  readonly window: AppWindow
  readonly windows: WindowService
  /** Kept across starts, shared by all pages. */
  readonly storage: KeyValueStore & {
    /** What the last tab of the browser to write it has stored, or this one, should the storage have been full. */
    getNewest(key: string): string | null
  }
  /** The web engine's own store: shared by all pages, usable before anything else. */
  readonly pageStorage: KeyValueStore
  /** Encrypted at rest. */
  readonly secrets: KeyValueStore
  readonly dialogs: Dialogs
  readonly network: Network
  readonly device: Device
  readonly media: Media
  readonly video: VideoService
  readonly audio: AudioService
  readonly scanner: Scanner
  readonly location: LocationService
  /** Absent where the phone can neither check nor keep files: in a browser on an unsafe origin. */
  readonly files?: Files
  readonly app: AppLifecycle
  /** Absent where the phone has no push service. Opened notifications reach the main tab page as `NotificationOpened`. */
  readonly push?: Push
  /** Absent where the phone can open no payment apps. */
  readonly payment?: PaymentService
  readonly plugin: NativePlugin
  readonly tags: TagReader
  readonly settings: Settings

  /** Gives a function that ends the listening. */
  on<Name extends EventName>(event: Name, handler: (detail: Events[Name]) => void): () => void
  /** For a name that comes as data. */
  onUnchecked<Detail = void>(event: string, handler: (detail: Detail) => void): () => void
  /** Starts the page: at once, or, where it has been loaded in advance, when its window opens. */
  whenOpened(start: () => void): void
  /** The page has drawn itself: its window may be shown, and events that waited for it arrive. */
  ready(): void
  /** The handlers run newest first, this window's children before it; one that returns true has dealt with the tap. */
  onBack(handler: () => boolean | void): () => void
  /** What the title bar's arrow does, and the back key while this window is on top. */
  back(): void
  onClose(handler: () => void): void
  /** The screen doesn't lock until the page says otherwise or closes. */
  keepScreenOn(on: boolean): void
  /** The page shows something that the user has not asked for with his last tap: the next one may not be meant for it. */
  contentChanged(): void
  /**
   * Sends a request that is carried out also when the page closes meanwhile: the app's first window, which never closes,
   * then hears of its end, with the given note.
   */
  carryOut(address: string, request: RequestInit, note: unknown): Promise<Answered>
  /** Sends a request whose answer nobody waits for, a POST if it has a body; it goes out also when the page closes. */
  report(address: string, headers?: Record<string, string>, body?: string): void
}

export interface Answered {
  status: number
  headers: Record<string, string>
  text: string
}

export type Extras = Record<string, unknown>

/** The events of the phone itself, with their details. The app adds its own as `PageEvents`. */
export interface Events {
  pause: void
  resume: void
  /** An outage is over. Only what must stay connected needs to know. */
  online: void
  /** The window's `onTop` has changed. */
  WindowOnTop: void
  WindowCovered: void
  /** A request has ended after its page; nobody knows what became of one without an answer. */
  OutlivedPage: { answered?: Answered; note: any }
  /** Another tab of the browser has written into the app's storage. Its own copy stays as it is. */
  StoredElsewhere: { key: string; value: string | null }
}
export type EventName = keyof Events
type EventDetail<Name extends EventName> = undefined extends Events[Name]
  ? [detail?: Events[Name]]
  : [detail: Events[Name]]

export interface AppWindow {
  readonly id: string
  readonly address: string
  readonly title: string
  readonly parent: AppWindow | null
  readonly style: WindowStyle
  readonly extras: Extras
  readonly closed: boolean
  /** The files of its page can't be had yet: it says so, and tries again when it is shown or the network is back. */
  readonly unreachable: boolean
  /** Shown, and no other screen lies over its own. Child windows, such as half screens, cover nothing. */
  readonly onTop: boolean
  /**
   * A page sets it while it has something under way that a restart would end, a live track or a half-filled form:
   * the app then doesn't start anew after a long time in the background, and the back key takes away a waiting
   * dialog before it leaves the page.
   */
  busy: boolean
  show(animation?: Animation, ms?: number): void
  hide(animation?: Animation, ms?: number): void
  close(animation?: Animation, ms?: number): void
  /** Takes the window as a child, which shows it. */
  append(child: AppWindow): void
  setStyle(style: WindowStyle): void
  /** Starts its page anew, with the same extras; its children close. */
  reload(): void
  fire<Name extends EventName>(event: Name, ...detail: EventDetail<Name>): void
  /** For a name that comes as data. */
  fireUnchecked(event: string, detail?: unknown): void
}

export interface WindowStyle {
  top?: string
  bottom?: string
  left?: string
  right?: string
  width?: string
  height?: string
  background?: string
  /** Of a top-level window: the screen lies on its side while the window is on top. */
  orientation?: 'landscape'
  scalable?: boolean
  popGesture?: 'close' | 'none'
  softinputMode?: 'adjustPan' | 'adjustResize'
}

export type Animation =
  | 'none'
  | 'slide-in-right'
  | 'slide-out-right'
  | 'slide-in-bottom'
  | 'slide-out-bottom'
  | 'zoom-fade-out'
  | 'zoom-fade-in'
  | 'fade-in'
  | 'fade-out'

export interface ShowMode {
  styles: WindowStyle
  extras?: Extras
  show: { autoShow: boolean; aniShow: Animation; duration: number }
  waiting: { autoShow: boolean; title: string; duration: number }
}

export interface WindowService {
  /** In order of creation. */
  all(): AppWindow[]
  /** The screen that the user sees; never a child window. */
  top(): AppWindow | undefined
  /** The asking page's own relatives first, then the newest window; an id without stamp also finds a stamped window. */
  find(id: string): AppWindow | undefined
  open(address: string, id: string, mode: ShowMode): AppWindow
  /**
   * Creates a window without showing it. To measure where it belongs would hold up its page: a function does so only
   * where no window with this page has been left yet, and its caller places the window before the user sees it. Until
   * then the page may have another size.
   */
  create(address: string, id: string, style: WindowStyle | (() => WindowStyle), extras?: Extras): AppWindow
  /** Opens a page later, also when the asking page has closed by then. */
  openLater(ms: number, address: string, id: string, mode: ShowMode): void
  /** Keeps a page loaded for the next tap, as those are that the user has just left: its modules run before it has its extras. */
  expect(page: string): void
  /** Creates a window with a page of the web, which has no way into the app. */
  createWeb(address: string, id: string, style: WindowStyle, events: WebPageEvents): WebWindow
}

export interface WebWindow extends AppWindow {
  /** Stops what it is loading, of which nothing more is heard, and loads that address with events of its own. */
  load(address: string, events: WebPageEvents): void
}

export interface WebPageEvents {
  /** How much of the page is there, in percent. */
  progress?(percent: number): void
  /** The window has a title, or another one. */
  title?(title: string): void
  /**
   * "hidden": the site lets nobody see into its page, so that nothing is known of its links, and it
   * may also have refused to be shown here; or the phone can show it only outside the app, as a file.
   */
  loaded(page: 'seen' | 'hidden'): void
  /** The page's markup, where its site lets others read it. */
  read?(markup: string): void
  /** "missing": the site has no such page. */
  failed(reason: 'missing' | 'unreachable'): void
  /**
   * Gets the address of every link that the user follows, and of every search that he starts. Without it, they load in
   * place.
   */
  link?(address: string): void
  /** The only hosts that its forms may be sent to; whatever would go elsewhere is `refused`. */
  forms?: { hosts: string[]; refused(): void }
}

export interface KeyValueStore {
  getItem(key: string): string | null
  setItem(key: string, value: string): void
  /** Whether the next start has it, too. Some browsers keep nothing, and a full phone nothing new. */
  isKept(key: string): boolean
  /** `hereOnly` leaves it to the next start, and to the browser's other tabs. */
  removeItem(key: string, hereOnly?: boolean): void
  clear(): void
  keys(): string[]
}

export interface Dialogs {
  toast(message: string): void
  alert(message: string, title?: string, button?: string): Promise<void>
  /** Gives the index of the button, -1 when the dialog was dismissed, as it is once its subject `ends`. */
  confirm(message: string, title?: string, buttons?: [string, string], ends?: Promise<any>): Promise<number>
  /** Gives what was typed, which may be empty; null when the dialog was cancelled or dismissed. */
  prompt(message: string, placeholder?: string, buttons?: [string, string]): Promise<string | null>
  /** Gives the index of the choice, -1 for none. */
  actionSheet(choices: string[], title: string): Promise<number>
  waiting(text: string): WaitingView
  closeWaiting(): void
}

export interface WaitingView {
  setText(text: string): void
  close(): void
}

export type ConnectionType = 'unknown' | 'none' | 'ethernet' | 'wifi' | '2g' | '3g' | '4g'

export interface Network {
  connection(): ConnectionType
  /**
   * Something was lost: `again` is what to do about it once the server answers, which is ever more rarely for a page that loses
   * something each time. The page may have moved on by then.
   */
  lost(again?: () => void): void
}

export interface Device {
  readonly system: 'ios' | 'android' | 'other'
  readonly systemVersion: string
  readonly model: string
  readonly id: string
  screen(): { width: number; height: number }
  safeArea(): { top: number; bottom: number }
  readonly immersedStatusBar: boolean
  /** Two fingers have enlarged the app: one finger moves it. */
  readonly isEnlarged: boolean
  /** "light" is light text on a dark page. */
  setStatusBarStyle(style: 'light' | 'dark'): void
  /** Holds the screen that way, where the phone allows it. */
  setOrientation(orientation: 'portrait-primary' | 'landscape-primary' | 'any'): void
  copyText(text: string): Promise<void>
  /** Takes the picture as a data address. False: it was only shown, for the user to save it by a long press. */
  saveToGallery(dataUrl: string, fileName: string): Promise<boolean>
  dial(number: string): void
  /** False when the phone has no sharing of its own. */
  share(content: ShareContent): Promise<boolean>
  openInBrowser(address: string): void
  /** Hands an address to the app that it belongs to; rejects when there is none. */
  openApp(address: string): Promise<void>
}

export interface ShareContent {
  link: string
  title: string
  /** Full address of a picture. */
  image?: string | null
  description?: string
}

/** The app's own native plugin, which pages reach through `VexaPlugin`. What it can't do rejects with the reason. */
export interface NativePlugin {
  /** The distribution channel of the build; empty when it has none. */
  getPlatformType(): string
  showSplashAD(appId: string, slotId: string): Promise<string>
  /** Takes names of Android permissions. "permanentdenied": only the system's settings can change it. */
  checkPermission(permissions: string[]): string
  openSystemPermissionSet(permissions: string[]): Promise<string>
  checkNoticePermission(): boolean
  /** The system's screen where the user allows this app's notifications. */
  openNoticeSettings(): Promise<void>
  getLocationPermission(): boolean
  isSupportNfc(): boolean
  isNfcEnabled(): boolean
  getCardTagUID(sheet: ScanSheet): Promise<string>
  /** Gives token, helper and code. */
  getCardAuthData(challenge: CardChallenge, sheet: ScanSheet): Promise<[string, string, string]>
  writeDataToNfc(data: string, sheet: ScanSheet): Promise<string>
  readCardNfcData(): Promise<string>
  closeNfcAdapter(): void
  openFUPay(order: object): Promise<PaymentAnswer>
  openWXApplet(appId: string, programId: string, path: string, type: MiniProgramType): Promise<void>
  setNavigationBarColor(color: string): void
  setAppGrayscale(): void
  /** Resolves when the user taps the notice. */
  displayNotification(notice: Notice): Promise<void>
  createDatabaseTable(table: TableOption): Promise<SqlAnswer>
  execSQL(option: ExecOption): Promise<SqlAnswer>
  selectSQL<Row>(option: SelectOption): Promise<SelectAnswer<Row>>
}

/** The system's own NFC interface for plain tags (Android). */
export interface TagReader {
  /** Tags with any of the technologies come to the app, until the returned function is called. */
  listen(technologies: string[], discovered: () => void): () => void
  /** The tag that came last. */
  current(): NfcTag | undefined
}

export interface NfcTag {
  id: Uint8Array
  /** What it held when it came. */
  messages: NdefRecord[][]
  ndef?: { writable: boolean; maxSize: number; write(message: NdefRecord[]): Promise<void> }
  /** Only of a tag that can be prepared for NDEF. */
  format?(message: NdefRecord[]): Promise<void>
}

export interface NdefRecord {
  /** The type name format; 2 is a media type. */
  tnf: number
  type: string
  id: string
  payload: Uint8Array
}

/** The system's own sheet that asks for a card. */
export interface ScanSheet {
  hintText: string
  /** Keeps scanning after a failed read. */
  isConinueScan: boolean
}

export interface CardChallenge {
  random: string
  /** One-way authentication: "1" without PUF, "2" with it. */
  authType: '1' | '2'
}

/** The phone's own way to the payment apps. */
export interface PaymentService {
  /** "wxpay", "alipay" and, by their channel numbers, the apps of banks; one is ready when its app is installed. */
  channels(): Promise<{ id: string; serviceReady: boolean }[]>
  /** Takes the order as the server has signed it. Rejects with a `PaymentAnswer` unless it is paid. */
  request(channel: string, orderText: string): Promise<void>
}

export interface PaymentAnswer {
  /** -2: the user has cancelled; -10000: the app is missing. With any other, the money may be on its way. */
  code: number
  message?: string
}

/** 0 release, 1 development, 2 trial version. */
export type MiniProgramType = 0 | 1 | 2

export interface Notice {
  title: string
  content: string
  /** As it is shown. */
  time: string
  /** Full address of a picture. */
  icon: string
}

export type SqlValue = string | number | null

/** Values from outside belong into `params`, one for every "?" of the statement. */
export interface SqlStatement {
  sql: string
  params?: SqlValue[]
}

export interface TableOption {
  /** The database's file name. */
  dbName: string
  tableName: string
  createSql: string
}

/** A list is carried out as a whole or not at all. */
export type ExecOption = { dbName: string } & (SqlStatement | { sqlList: SqlStatement[] })
export type SelectOption = { dbName: string } & SqlStatement

export interface SqlAnswer {
  /** 0 for success. */
  code: number
  message?: string
}

export interface SelectAnswer<Row> extends SqlAnswer {
  selectDataList: Row[]
}

export type MediaKind = 'image' | 'video'

/** Camera and gallery. They give local addresses, which serve as image sources and for reading the files. */
export interface Media {
  /** "denied" when the user has refused it on iOS. */
  permission(name: 'CAMERA' | 'GALLERY'): string
  /** Nothing when the user leaves the camera without a picture. */
  capture(kind: MediaKind): Promise<string | undefined>
  /** Nothing when the user leaves the gallery. */
  pick(kind: MediaKind, several: boolean): Promise<string[]>
  /** The chosen file itself: what is read from its address is a copy, as large as the film. */
  fileOf(address: string): File | undefined
}

export interface AudioService {
  /** The player ends with the page, and plays on while other windows cover that. */
  createPlayer(address: string, styles?: { loop?: boolean }): AudioPlayer
}

export interface AudioPlayer {
  /** From where it has paused. Where the phone allows no sound without a tap, the first tap in the page starts it. */
  play(): void
  pause(): void
}

/** Streams. Their pictures fill an element of the page, start hidden, and end with the page. */
export interface VideoService {
  createView(area: HTMLElement, styles: VideoStyles, reports: VideoReports): VideoView
  createPullClient(area: HTMLElement, styles: VideoStyles, reports: PullReports): PullClient
}

export interface VideoStyles {
  objectFit?: 'contain' | 'cover'
  muted?: boolean
  'enable-danmu'?: boolean
  /** A spinner turns while the view waits for pictures. */
  'show-loading'?: boolean
  /** The bar at the bottom, with the buttons named below. */
  controls?: boolean
  'show-fullscreen-btn'?: boolean
}

export interface VideoReports {
  /** Once for each `play`, when the picture moves, or waits for a tap that the phone demands. */
  play(): void
  ended(): void
  error(): void
  /** NaN while it is paused, or has yet to come. */
  progress(seconds: number): void
  fullscreenchange(fullScreen: boolean): void
}

/** A comment that runs across the picture. */
export interface Danmu {
  text: string
  color?: string
}

export interface VideoView {
  /** An HLS playlist or a file; nothing is loaded before `play`. */
  setSource(address: string): void
  /** After a pause a live goes on at its newest picture. */
  play(): void
  pause(): void
  /** Lets go of the stream and its decoder. */
  stop(): void
  show(): void
  hide(): void
  /** Comments run below the height that the area's style names in `--danmu-top`. */
  sendDanmu(comment: Danmu): void
  close(): void
}

export interface PullReports {
  /** Once for each `subscribe`, when the picture shows. */
  play(): void
  /** 10410: the pull has broken, and five more tries, 2 s apart, have failed. */
  error(errorCode: number): void
}

/** Plays an endless MPEG-TS stream with little delay. */
export interface PullClient {
  /** Whether this phone can. */
  isSupported(): Promise<boolean>
  subscribe(address: string): void
  /** Also hides the picture. */
  unsubscribe(): void
  close(): void
}

/** Reads QR codes. */
export interface Scanner {
  /** Shows the camera over the element from its first start on; not while the page is out of sight, nor after it. */
  create(place: HTMLElement, events: ScanEvents): ScanControl
  /** Takes a local address; gives nothing for a picture without a readable code. */
  readPicture(address: string): Promise<string | undefined>
}

export interface ScanControl {
  start(): void
  /** The camera goes on showing. */
  stop(): void
  /** Releases the camera, until the next start. */
  close(): void
}

export interface ScanEvents {
  /** The camera's picture is there. */
  shown(): void
  /** A phone that saves power shows it only if a tap calls `show` at once. */
  needsTap(show: () => void): void
  /** The scanner has stopped. */
  read(text: string): void
  /** "unavailable": another app holds the camera, or the reader can't be loaded. */
  failed(reason: ScanFailure): void
}

export type ScanFailure = 'denied' | 'missing' | 'unavailable'

/** The app's private documents, by their paths. */
export interface Files {
  /** Gives the file's path once all of it is there. Every answer but status 200 rejects. */
  download(address: string, directory: string, options: DownloadOptions): Promise<string>
  /** SHA-256 in hexadecimal digits. */
  digest(path: string): Promise<string>
  /** The bytes of everything in a directory and below it. */
  size(directory: string): Promise<number>
  remove(directory: string): Promise<void>
  /** With the phone's own program for such files. Some browsers within other apps can't hand a file on. */
  open?(path: string): Promise<void>
  /** Not one that was built with another runtime, nor one that has failed to start here. */
  takesPackage(version: string, runtime?: string): boolean
  /** From the next start on, the installed app runs without a package. */
  removePackage(): void
  /** Replaces the app's pages and scripts from the next start on. When it rejects, nothing has changed. */
  installPackage(path: string, version: string): Promise<void>
}

export interface DownloadOptions {
  signal: AbortSignal
  /** The total is unknown when the server doesn't tell it. */
  progress(received: number, total?: number): void
}

/** The phone's position and the map service. Whatever fails or takes over ten seconds rejects. */
export interface LocationService {
  /** A fresh fix. Rejects with code 1 when the user has refused it. */
  position(options?: FixOptions): Promise<Fix>
  /** The position with its address, which the map service may not give. */
  locate(options?: FixOptions): Promise<Located>
  fromGps(point: MapPoint): MapPoint
  /** One for each point, in their order. */
  addressesOf(points: MapPoint[]): Promise<AddressComponent[]>
  /** The five best places of the whole country. */
  search(keyword: string): Promise<Place[]>
  suggest(keyword: string): Promise<Suggestion[]>
  cityPosition(name: string): Promise<MapPoint>
  /** From today on, for the name of a place or its region code. */
  forecast(place: string): Promise<ForecastDay[]>
  /** Snaps a driven track to the roads. */
  correctTrack(track: DrivenPoint[]): Promise<MapPoint[]>
}

/** Degrees in the map's own coordinate system, GCJ-02. */
export interface MapPoint {
  lng: number
  lat: number
}

export interface FixOptions {
  /** Waits for the satellites; a rough place comes only from a phone that tells nothing better until then. */
  isExact?: boolean
}

export interface Fix extends MapPoint {
  /** May lie kilometres away: the phone tells nothing better, perhaps since the user wants it so. */
  isRough?: boolean
}

export interface DrivenPoint extends MapPoint {
  /** Unix seconds for the first point; for the others, the seconds since the one before. */
  apart: number
}

export interface Place extends Pick<
  AddressComponent,
  'citycode' | 'adcode' | 'province' | 'city' | 'district'
> {
  name: string
  /** Street and number. */
  address: string
  position: MapPoint
}

export interface Suggestion {
  name: string
  /** Where it lies. */
  region: string
  position?: MapPoint
}

export interface ForecastDay {
  /** yyyy-MM-dd */
  date: string
  dayWeather: string
  dayTemp: number
  nightTemp: number
  dayWindDir: string
  dayWindPower: string
}

export interface Located {
  /** Whether the position is in the map service's own coordinate system. */
  isConverted: boolean
  position: Fix
  addressComponent?: AddressComponent
}

export interface AddressComponent {
  /** The map service's code for the city. */
  citycode: string
  /** The region's code: 900000 or more abroad and at sea. */
  adcode: string
  province: string
  /** Empty in a municipality. */
  city: string
  district: string
  township?: string
  street: string
  streetNumber: string
}

export interface Push {
  /** Whom messages are for. */
  setTagsWithAlias(tags: string[], alias: string): void
  /** The number on the app's icon, and the notifications that it stands for. */
  clearBadge(): void
}

export interface AppLifecycle {
  readonly version: string
  /** The build number of the installed app: 10203 for 1.2.3. */
  readonly versionCode: number
  /** Of the pages and scripts, which can be newer than the app that holds them. */
  readonly resourceVersion: string
  closeSplash(): void
  restart(): void
  /** Starts anew with the newest version, however slow the line. Gives false when this start has done so. */
  startNewest(): boolean
  quit(): void
  /** Back does nothing on this page: the browser's next one may leave the app. */
  mayLeave(): void
  /** Tells the usage statistics; nobody learns whether it has arrived. */
  countEvent(name: string, attributes?: Record<string, string>): void
}

/** What differs from one installation to the next: settings.json, or what the server puts in its place. */
export type Settings = typeof import('../../settings.json')
