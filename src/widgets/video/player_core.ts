import { consoleLog } from '@/core/device'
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

/** What both generations of the player share; `<VideoPlayerArea>` draws it. */
export abstract class PlayerCore<Option extends VideoPlayerOption = VideoPlayerOption> {
  /** What lies below the picture. */
  readonly shown = reactive({ poster: '', cover: true, icon: false, tip: '' })
  bPlaying = false
  /** Another window covers the page. */
  bPause = false
  /** The page has started it, or has stopped it. Only what the page wants to play goes on by itself. */
  protected wish?: 'play' | 'stop'
  /** The page wants a picture, and there is none: unlike a live that has ended, it goes on by itself. */
  private isCutOff = false
  protected isDestroy = false
  protected view?: VideoView
  private area?: HTMLElement
  private onceDrawn?: (area: HTMLElement) => void
  private currentTime?: number
  private oldPlayTime?: number
  private timers = new Set<ReturnType<typeof setTimeout>>()
  private listeners

  constructor(readonly option: Option) {
    markRaw(this)
    Object.assign(this.shown, { poster: option.poster ?? '', icon: Boolean(option.showPlayIcon) })
    this.listeners = [
      runtime.on('WindowOnTop', () => this.onUncovered()),
      runtime.on('pause', () => this.onBackground()),
      runtime.on('resume', () => {
        this.isCutOff = this.wish === 'play'
        this.onForeground()
      }),
      runtime.on('online', () => this.askAgain()),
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
    return this.isCutOff && !this.bPause && this.mayBeHeard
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
      ended: () => this.onVideoLiveEnd('直播结束', '视频结束事件'),
      error: () => {
        this.view?.pause()
        this.halt('没有推流')
      },
      progress: (seconds) => {
        const moves = this.currentTime !== undefined && seconds !== this.currentTime
        if (this.isCutOff && moves) this.confirmPlaying()
        this.currentTime = seconds
      },
      fullscreenchange: (fullScreen) => this.option.onFullscreenChange?.(fullScreen),
    })
  }

  protected confirmPlaying() {
    if (this.bPlaying) return
    if (this.isCutOff) this.setCovered(false)
    this.isCutOff = false
    this.bPlaying = true
    this.onPlaying()
  }

  /** Every stop calls it off. */
  protected later(ms: number, job: () => void) {
    const timer = setTimeout(() => {
      this.timers.delete(timer)
      job()
    }, ms)
    this.timers.add(timer)
  }

  protected watchStart() {
    this.later(START_GUARD, () => this.bPlaying || this.halt('15秒还未开始直播'))
    this.watchProgress()
    this.watchCover()
  }

  /** A live that stands still, breaks off or doesn't come lies behind its cover until there is a picture again. */
  private halt(debugText: string) {
    const wasCutOff = this.isCutOff
    this.reset()
    this.isCutOff = true
    this.watchProgress()
    this.watchCover()
    if (wasCutOff) return
    consoleLog(debugText)
    this.setCovered(true)
  }

  protected setCovered(isCovered: boolean) {
    if (isCovered) this.view?.hide()
    else this.view?.show()
    this.shown.icon = isCovered && Boolean(this.option.showPlayIcon)
  }

  /** Does nothing where the view is still asking. */
  private askAgain() {
    if (this.isDue) this.view?.play()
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
      this.askAgain()
      if (stands && this.bPlaying && !this.bPause) {
        this.tell('直播超时')
        return this.halt('播放进度一直未更新')
      }
      this.oldPlayTime = this.currentTime
      this.watchProgress()
    })
  }

  /** The option's answer may change with the window on top, of which a covered page hears nothing. */
  private watchCover() {
    this.later(COVER_CHECK, () => {
      if ((this.bPlaying || this.isCutOff) && !this.bPause && !this.mayBeHeard) {
        this.onPauseLive()
        this.bPause = true
      }
      this.watchCover()
    })
  }

  private onUncovered() {
    if (this.isDue) return this.startPlayer()
    if (!this.bPause) return
    this.bPause = false
    this.oldPlayTime = undefined
    this.onResumeLive()
  }
}
