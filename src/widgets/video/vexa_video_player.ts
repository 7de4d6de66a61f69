import { runtime } from '@/runtime'
import { PLAY_DELAY, PlayerCore, type VideoPlayerOption } from './player_core'

export interface NativePlayerOption extends VideoPlayerOption {
  onPlay?(): void
  /** At every end. */
  onStop?(): void
}

/** The older player: it stops while its page is covered, and tells its window `PlayVideo` and `StopVideo`. */
export class VexaVideoPlayer extends PlayerCore<NativePlayerOption> {
  protected readonly frozenText = '直播超时'
  private strVideoUrl = ''

  constructor(option: NativePlayerOption) {
    super({ 'show-loading': true, ...option })
    this.shown.tip = option.playText ?? ''
  }

  startPlayer(strVideoUrl?: string) {
    if (this.isDestroy) return
    this.wish = 'play'
    this.strVideoUrl = strVideoUrl || this.strVideoUrl || this.option.src || ''
    if (!this.strVideoUrl) return this.onVideoLiveEnd('播放地址不存在')
    this.onStopPlayer()
    this.inArea((area) => {
      const view = (this.view ??= this.createView(area))
      view.setSource(this.strVideoUrl)
      view.show()
      this.later(PLAY_DELAY, () => view.play())
      Object.assign(this.shown, { cover: false, icon: false })
      this.watchStart()
      runtime.window.fire('PlayVideo')
    })
  }

  stopPlayer() {
    if (this.isDestroy) return
    this.wish = 'stop'
    this.onVideoLiveEnd('直播结束')
  }

  protected onVideoLiveEnd(strTipText?: string) {
    this.tell(strTipText)
    Object.assign(this.shown, { cover: true, icon: Boolean(this.option.showPlayIcon) })
    this.onStopPlayer()
    this.option.onStop?.()
  }

  private onStopPlayer() {
    this.view?.stop()
    this.view?.hide()
    this.reset()
    runtime.window.fire('StopVideo')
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
