/*
 * Plays one address in a view that is made once and used again. A start clears the last playback,
 * sets the source, plays after `PLAY_DELAY` and lifts the cover. Resuming, or coming back to the
 * foreground when a start is due, goes through the same start with the address kept from before.
 */
import { runtime } from '@/runtime'
import { PLAY_DELAY, PlayerCore, type VideoPlayerOption } from './player_core'

export interface NativePlayerOption extends VideoPlayerOption {
  onPlay?(): void
  /** At every end. */
  onStop?(): void
}

/** The older player: it stops while its page is covered, and tells its window `PlayVideo` and `StopVideo`. */
export class VexaVideoPlayer extends PlayerCore<NativePlayerOption> {
  private strVideoUrl = ''

  constructor(option: NativePlayerOption) {
    super({ 'show-loading': true, ...option })
    this.shown.tip = option.playText ?? ''
  }

  startPlayer(strVideoUrl?: string) {
    if (this.isDestroy) return
    this.isWanted = true
    // Without an address the last one is taken, then the option's: after `startPlayer('a')`, a
    // resume plays 'a' again.
    this.strVideoUrl = strVideoUrl || this.strVideoUrl || this.option.src || ''
    if (!this.strVideoUrl) return this.onVideoLiveEnd('播放地址不存在')
    this.onStopPlayer()
    if (!this.area) return
    const view = (this.view ??= this.createView(this.area))
    view.setSource(this.strVideoUrl)
    this.later(PLAY_DELAY, () => view.play())
    this.watchStart()
    this.setCovered(false)
  }

  stopPlayer() {
    if (this.isDestroy) return
    this.isWanted = false
    this.onVideoLiveEnd('直播结束')
  }

  /**
   * Also part of every start that has an address, so a restart fires `StopVideo` before
   * `PlayVideo`.
   */
  private onStopPlayer() {
    this.view?.stop()
    this.view?.hide()
    this.reset()
    runtime.window.fire('StopVideo')
  }

  protected override setCovered(isCovered: boolean) {
    super.setCovered(isCovered)
    this.shown.cover = isCovered
    runtime.window.fire(isCovered ? 'StopVideo' : 'PlayVideo')
    if (isCovered) this.option.onStop?.()
  }

  protected onPlaying() {
    this.option.onPlay?.()
  }

  protected onPauseLive() {
    this.onStopPlayer()
  }

  protected onResumeLive() {
    this.startPlayer()
  }

  protected onBackground() {
    this.onVideoLiveEnd()
  }

  protected onForeground() {
    if (this.isDue) this.startPlayer()
  }
}
