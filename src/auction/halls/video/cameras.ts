/*
 * Keeps one video player in step with the hall's answers. The first answer creates the player,
 * whose creation callback applies the live status; later answers apply it directly. Only a changed
 * status starts or stops the stream, so repeated answers don't interrupt it. Switching and
 * reloading work only while the status is 2, and everything reads the latest subject, so an answer
 * must come first.
 */
import { getHttpImageFullUrl } from '@/core/pictures'
import { VexaVideoPlayer } from '@/widgets/video/vexa_video_player_new'
import { shallowReactive } from 'vue'
import { isHallCovered } from '../hall'
import { liveStatusOf, type HallSubject } from '../hall_detail'

type Camera = 'rostrum' | 'dove'

const STOP_REASONS: Record<number, string> = { 1: '直播未开始', 3: '直播已结束' }

/** The player of the video hall, which follows the session's live status. */
export function useCameras() {
  let subject: HallSubject
  // The camera started last, which a reload starts again.
  let camera: Camera = 'rostrum'
  // Set by the viewer's taps alone; while it is undefined, the first tap goes to 'dove'.
  let chosen: Camera | undefined
  // Shallow, so that Vue tracks the replacement of the player but doesn't wrap the player itself
  // in a proxy.
  const cameras = shallowReactive({
    player: undefined as VexaVideoPlayer | undefined,
    /** As it has been applied. */
    status: 0,
    onAnswer,
    onClickChangeDisplay,
    onReloadLiveVideo,
  })
  const cover = () => getHttpImageFullUrl(subject.live_cover)

  function onAnswer(latest: HallSubject) {
    subject = latest
    if (cameras.player) return onRefreshLiveStatus()
    cameras.player = new VexaVideoPlayer({
      isRTC: Boolean(subject.isRTC),
      src: '',
      poster: cover(),
      showPlayIcon: true,
      playText: '暂无直播',
      'enable-danmu': true,
      need_pause: isHallCovered,
      onCreateBack: onRefreshLiveStatus,
    })
  }

  // A missing live status counts as 2. A status other than 1, 2 or 3 is recorded but leaves the
  // player as it is.
  function onRefreshLiveStatus() {
    const status = liveStatusOf(subject)
    if (status === cameras.status) return
    cameras.status = status
    if (status === 2) onPlayLive('rostrum', cover())
    else if (STOP_REASONS[status]) cameras.player!.stopPlayer(STOP_REASONS[status], cover())
  }

  function onPlayLive(given: Camera, poster?: string) {
    camera = given
    cameras.player!.startPlayer({
      rtsSrc: subject[`${camera}_video_udp`],
      src: subject[`${camera}_video_url`],
      poster,
    })
  }

  function onClickChangeDisplay() {
    if (cameras.status === 2) onPlayLive((chosen = chosen === 'dove' ? 'rostrum' : 'dove'))
  }

  function onReloadLiveVideo() {
    if (cameras.status !== 2) return
    cameras.player!.stopPlayer()
    // The live may have ended during the half second, so the status is checked again.
    setTimeout(() => cameras.status === 2 && onPlayLive(camera), 500)
  }

  return cameras
}
