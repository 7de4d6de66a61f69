import { ShowCommonWaitingTimer } from '@/core/network'
import { runtime, type PullClient } from '@/runtime'
import { PLAY_DELAY, PlayerCore, type VideoPlayerOption } from './player_core'

export interface StreamPlayerOption extends VideoPlayerOption {
  /** The low-latency address may be used. */
  isRTC?: boolean
  rtsSrc?: string | null
  /** The ordinary view is there, and is about to play. */
  onCreateBack?(): void
  onStartPlayBack?(): void
  /** At every end, but for the app's going to the background and `destroyPlayer`. */
  onStopPlayBack?(): void
}

export type StreamAddresses = Pick<StreamPlayerOption, 'rtsSrc' | 'src' | 'poster'>

const PULL_LOST = 10410

/**
 * The newer player: it pulls the low-latency stream where it can, and else, for good, plays the ordinary one.
 * It pauses while its page is covered.
 */
export class VexaVideoPlayer extends PlayerCore<StreamPlayerOption> {
  private pull?: PullClient
  /** The app is in the background. */
  private isPause = false
  /** Counts the ends: what was begun before one is dropped. */
  private turn = 0

  startPlayer(addresses?: StreamAddresses) {
    if (this.isDestroy) return
    const { option } = this
    this.isWanted = true
    if (addresses) Object.assign(option, { rtsSrc: addresses.rtsSrc, src: addresses.src })
    this.setCoverImg(addresses?.poster)
    if (!option.src && !option.rtsSrc) return this.onVideoLiveEnd('播放地址不存在')
    if (!this.area) return
    if (!this.view && !this.pull) return this.onCreateVideoPlayer(this.area)
    this.onVideoLiveEnd('清除旧的播放数据')
    this.later(PLAY_DELAY, () => this.play())
  }

  /** Forgets the ordinary address: a page that starts again names it. */
  stopPlayer(debugText = '主动结束播放', strCover?: string | null) {
    if (this.isDestroy) return
    this.option.src = ''
    this.isWanted = false
    this.onVideoLiveEnd(undefined, debugText)
    this.setCoverImg(strCover)
  }

  override destroyPlayer() {
    super.destroyPlayer()
    this.dropPull()
  }

  private setCoverImg(strUrl?: string | null) {
    if (strUrl && this.shown.poster) this.shown.poster = strUrl
  }

  private onCreateVideoPlayer(area: HTMLElement) {
    if (!this.option.isRTC || !this.option.rtsSrc) return this.onCreateRtmpPlay(area)
    this.pull = runtime.video.createPullClient(area, this.option, {
      play: () => this.confirmPlaying(),
      error: (errorCode) => errorCode === PULL_LOST && this.onCreateRtmpPlay(area),
    })
    this.play()
  }

  private onCreateRtmpPlay(area: HTMLElement) {
    this.dropPull()
    this.reset()
    this.view = this.createView(area)
    this.option.onCreateBack?.()
    // The page may have stopped the player there.
    if (this.isWanted) this.play()
  }

  private play() {
    this.watchStart()
    this.setCovered(false)
    if (this.pull) return void this.onCreateRtsPlay()
    this.view!.setSource(this.option.src ?? '')
    this.view!.play()
  }

  private async onCreateRtsPlay() {
    const { turn } = this
    const canPull = await this.pull!.isSupported()
    if (turn !== this.turn) return
    if (canPull && this.option.rtsSrc) this.pull!.subscribe(this.option.rtsSrc)
    else this.onCreateRtmpPlay(this.area!)
  }

  private dropPull() {
    this.pull?.close()
    this.pull = undefined
  }

  protected override onVideoLiveEnd(strTipText?: string, debugText?: string) {
    this.turn++
    this.pull?.unsubscribe()
    super.onVideoLiveEnd(strTipText, debugText)
  }

  protected override setCovered(isCovered: boolean) {
    super.setCovered(isCovered)
    this.shown.tip = this.option.playText ?? ''
    if (!this.isWanted) this.shown.icon = false
    if (isCovered && !this.isDestroy && !this.isPause) this.option.onStopPlayBack?.()
  }

  protected onPlaying() {
    this.option.onStartPlayBack?.()
  }

  protected onPauseLive() {
    this.turn++
    this.pull?.unsubscribe()
    this.view?.pause()
  }

  protected onResumeLive() {
    this.pull?.subscribe(this.option.rtsSrc!)
    this.view?.play()
  }

  protected onBackground() {
    this.isPause = true
    this.onVideoLiveEnd(undefined, '切换到后台，暂停拉流')
  }

  protected onForeground() {
    this.isPause = false
    if (!this.isDue) return
    // Meanwhile nothing else starts it.
    this.reset()
    ShowCommonWaitingTimer(undefined, 1000)
    this.later(1000, () => this.startPlayer())
  }
}
