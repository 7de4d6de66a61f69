import { isAndroidSystem, isIosSystem } from '@/core/page'
import { runtime } from '@/runtime'

const turnFreely = () => runtime.device.setOrientation('any')
const turnUpright = () => runtime.device.setOrientation('portrait-primary')
const followFullScreen = () =>
  document.fullscreenElement ? runtime.device.setOrientation('landscape-primary') : turnUpright()

/** On Android the page's videos lie on their side while they fill the screen. */
export function fullScreenOfAndroid() {
  if (isAndroidSystem()) document.addEventListener('fullscreenchange', followFullScreen)
}

/** On iOS the screen turns freely while the video fills it. Also takes an element that holds videos. */
export function fullScreenOfIos(video: Element) {
  if (!isIosSystem()) return
  video.addEventListener('webkitbeginfullscreen', turnFreely, true)
  video.addEventListener('webkitendfullscreen', turnUpright, true)
}
