import { runtime, type Danmu, type VideoStyles, type VideoView } from '@/runtime'
import { markRaw, onScopeDispose, reactive } from 'vue'

export interface VideoPlayerOption extends VideoStyles {
  src?: string | null
  /** A whole address. */
  poster?: string | null
  /** A tap on it starts the player. */
  showPlayIcon?: boolean
  /** Stands below the play icon. */
  playText?: string
  /** Asked while another window covers the playing page; by default the player pauses. */
  need_pause?(): boolean
  onFullscreenChange?(fullScreen: boolean): void
}

const START_GUARD = 15000
const PROGRESS_WATCH = 10000
const CONFIRMATION = 500
const COVER_CHECK = 500
export const PLAY_DELAY = 200
/** What breaks off again so soon isn't the line's fault. */
const SOON = 120000

/** What both generations of the player share; `<VideoPlayerArea>` draws it. */
export abstract class PlayerCore<Option extends VideoPlayerOption = VideoPlayerOption> {
  /** What lies below the picture. */
  readonly shown = reactive({ poster: '', cover: true, icon: false, tip: '' })
  bPlaying = false
  /** Another window covers the page. */
  bPause = false
  /** The page has started it, or has stopped it. Only what the page wants to play goes on by itself. */
  protected wish?: 'play' | 'stop'
  /** It didn't come, stood still or was left for another app: unlike one that has ended, it goes on by itself. */
  private isCutOff = false
  protected isDestroy = false
  protected view?: VideoView
  private brokenAt = -Infinity
  private isWorthATry = false
  private area?: HTMLElement
  private onceDrawn?: (area: HTMLElement) => void
  private currentTime?: number
  private oldPlayTime?: number
  private timers = new Set<ReturnType<typeof setTimeout>>()
  private listeners

  /** The text that ends a live whose picture stands still. */
  protected abstract readonly frozenText: string

  constructor(readonly option: Option) {
    markRaw(this)
    Object.assign(this.shown, { poster: option.poster ?? '', icon: Boolean(option.showPlayIcon) })
    this.listeners = [
      runtime.on('WindowCovered', () => this.checkCover()),
      runtime.on('WindowOnTop', () => this.checkCover()),
      runtime.on('pause', () => this.onBackground()),
      runtime.on('resume', () => {
        this.isCutOff = true
        this.onForeground()
      }),
      runtime.on('online', (line) => {
        if (this.isDue && (this.isWorthATry || !line?.wasThere)) this.startPlayer()
      }),
      runtime.on('CloseVideo', () => this.destroyPlayer()),
    ]
    onScopeDispose(() => this.destroyPlayer(), true)
  }

  abstract startPlayer(): void
  protected abstract onVideoLiveEnd(strTipText?: string, debugText?: string): void
  protected abstract onPlaying(): void
  protected abstract onPauseLive(): void
  protected abstract onResumeLive(): void
  protected abstract onBackground(): void
  protected abstract onForeground(): void

  private get mayBeHeard() {
    return runtime.window.onTop || this.option.need_pause?.() === false
  }

  protected get isDue() {
    return this.isCutOff && this.wish === 'play' && this.mayBeHeard
  }

  /** `<VideoPlayerArea>` says where the picture goes. */
  drawIn(area: HTMLElement) {
    this.area = area
    this.onceDrawn?.(area)
    this.onceDrawn = undefined
  }

  onTapIcon() {
    if (this.wish !== 'stop') this.startPlayer()
  }

  sendDanmu(comment: Danmu) {
    this.view?.sendDanmu(comment)
  }

  destroyPlayer(strTipText?: string) {
    if (this.isDestroy) return
    this.isDestroy = true
    this.wish = 'stop'
    for (const stop of this.listeners) stop()
    this.onVideoLiveEnd(strTipText, '退出直播页面')
    this.view?.close()
    this.view = undefined
    Object.assign(this.shown, { cover: false, icon: false })
  }

  /** A page may start the player before it has drawn the area. */
  protected inArea(start: (area: HTMLElement) => void) {
    if (this.area) start(this.area)
    else this.onceDrawn = start
  }

  protected createView(area: HTMLElement) {
    return runtime.video.createView(area, this.option, {
      play: () => this.later(CONFIRMATION, () => this.confirmPlaying()),
      ended: () => this.bPlaying && this.onVideoLiveEnd('直播结束', '视频结束事件'),
      error: () => this.breakOff(undefined, '没有推流'),
      progress: (seconds) => (this.currentTime = seconds),
      fullscreenchange: (fullScreen) => this.option.onFullscreenChange?.(fullScreen),
    })
  }

  protected confirmPlaying() {
    this.bPlaying = true
    this.onPlaying()
    this.checkCover()
  }

  /** Every stop calls it off. */
  protected later(ms: number, job: () => void) {
    const timer = setTimeout(() => {
      this.timers.delete(timer)
      job()
    }, ms)
    this.timers.add(timer)
  }

  /** Ends a stream that doesn't come, or comes to stand still. */
  protected watchStart() {
    this.later(START_GUARD, () => this.bPlaying || this.breakOff('暂无直播', '15秒还未开始直播'))
    this.watchProgress()
  }

  private breakOff(strTipText: string | undefined, debugText: string) {
    // A short stall can be over before the phone looks for the server. So far a sender who stands still looks the same.
    this.isWorthATry = Date.now() - this.brokenAt > SOON
    this.brokenAt = Date.now()
    this.onVideoLiveEnd(this.isWorthATry ? strTipText : undefined, debugText)
    this.isCutOff = true
    runtime.network.lost()
  }

  protected tell(strTipText?: string) {
    if (this.bPlaying && strTipText) runtime.dialogs.toast(strTipText)
  }

  /** Forgets the playback and all that was to follow. */
  protected reset() {
    for (const timer of this.timers) clearTimeout(timer)
    this.timers.clear()
    this.bPlaying = this.bPause = this.isCutOff = false
    this.currentTime = this.oldPlayTime = this.onceDrawn = undefined
  }

  private watchProgress() {
    this.later(PROGRESS_WATCH, () => {
      const stands = this.currentTime !== undefined && this.currentTime === this.oldPlayTime
      if (stands && this.bPlaying && !this.bPause) return this.breakOff(this.frozenText, '播放进度一直未更新')
      this.oldPlayTime = this.currentTime
      this.watchProgress()
    })
  }

  private checkCover() {
    if (runtime.window.onTop) {
      if (this.isDue) return this.startPlayer()
      if (!this.bPause) return
      this.bPause = false
      this.oldPlayTime = undefined
      this.onResumeLive()
    } else if (this.bPlaying && !this.bPause) {
      // The answer may change with the window on top, of which a covered page hears nothing.
      if (this.mayBeHeard) return this.later(COVER_CHECK, () => this.checkCover())
      this.onPauseLive()
      this.bPause = true
    }
  }
}
