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
  /** The page has started it, and not stopped it since. */
  protected isWanted = false
  /** There is no picture, though the live hasn't ended: it goes on by itself. */
  private isCutOff = false
  protected isDestroy = false
  protected view?: VideoView
  protected area?: HTMLElement
  /** In seconds, once the picture moves. */
  private currentTime = NaN
  private oldPlayTime = NaN
  private timers = new Set<ReturnType<typeof setTimeout>>()
  private listeners

  constructor(readonly option: Option) {
    markRaw(this)
    Object.assign(this.shown, { poster: option.poster ?? '', icon: Boolean(option.showPlayIcon) })
    this.listeners = [
      runtime.on('WindowCovered', () => this.checkCover()),
      runtime.on('WindowOnTop', () => this.onUncovered()),
      runtime.on('pause', () => this.onBackground()),
      runtime.on('resume', () => {
        this.isCutOff = this.isWanted
        this.onForeground()
      }),
      runtime.on('online', () => this.askAgain()),
      runtime.on('CloseVideo', () => this.destroyPlayer()),
    ]
    onScopeDispose(() => this.destroyPlayer(), true)
  }

  abstract startPlayer(): void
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

  /** `<VideoPlayerArea>` says where the picture goes. The page may have started the player before. */
  drawIn(area: HTMLElement) {
    if (this.area) return
    this.area = area
    if (this.isWanted) this.startPlayer()
  }

  onTapIcon() {
    if (this.isWanted) this.startPlayer()
  }

  sendDanmu(comment: Danmu) {
    this.view?.sendDanmu(comment)
  }

  destroyPlayer(strTipText?: string) {
    if (this.isDestroy) return
    this.isDestroy = true
    for (const stop of this.listeners) stop()
    this.onVideoLiveEnd(strTipText, '退出直播页面')
    this.view?.close()
    this.view = undefined
    Object.assign(this.shown, { cover: false, icon: false })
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
        if (this.isCutOff && seconds > this.currentTime) this.confirmPlaying()
        this.currentTime = seconds
      },
      fullscreenchange: (fullScreen) => this.option.onFullscreenChange?.(fullScreen),
    })
  }

  protected confirmPlaying() {
    if (this.bPlaying) return
    this.setCovered(false)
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
    this.later(START_GUARD, () => this.bPlaying || this.isCutOff || this.halt('15秒还未开始直播'))
    this.watchProgress()
    this.watchCover()
  }

  /** A live that stands still, breaks off or doesn't come lies behind its cover until there is a picture again. */
  private halt(debugText: string, strTipText?: string) {
    this.reset(strTipText, debugText)
    this.isCutOff = true
    this.watchStart()
    this.setCovered(true)
  }

  protected onVideoLiveEnd(strTipText?: string, debugText?: string) {
    this.reset(strTipText, debugText)
    this.view?.stop()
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

  /** Forgets the playback and all that was to follow. Who has seen the picture is told why. */
  protected reset(strTipText?: string, debugText?: string) {
    if (this.bPlaying && strTipText) runtime.dialogs.toast(strTipText)
    if (debugText) consoleLog(debugText)
    for (const timer of this.timers) clearTimeout(timer)
    this.timers.clear()
    this.bPlaying = this.bPause = this.isCutOff = false
    this.currentTime = this.oldPlayTime = NaN
  }

  private watchProgress() {
    this.later(PROGRESS_WATCH, () => {
      this.askAgain()
      if (this.currentTime === this.oldPlayTime) return this.halt('播放进度一直未更新', '直播超时')
      this.oldPlayTime = this.currentTime
      this.watchProgress()
    })
  }

  /** The option's answer may change with the window on top, of which a covered page hears nothing. */
  private watchCover() {
    this.later(COVER_CHECK, () => {
      this.checkCover()
      this.watchCover()
    })
  }

  private checkCover() {
    if (this.mayBeHeard || this.bPause || !(this.bPlaying || this.isCutOff)) return
    this.onPauseLive()
    this.bPause = true
    this.currentTime = NaN
  }

  private onUncovered() {
    if (this.isDue) return this.startPlayer()
    if (!this.bPause) return
    this.reset()
    this.watchStart()
    this.onResumeLive()
  }
}
