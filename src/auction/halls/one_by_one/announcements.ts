import { VexaChat } from '@/widgets/chat/vexa_chat'
import type { HallDetail } from '../hall_detail'
import { VexaAudioManager } from './vexa_audio_manager'

const [INTRODUCTION, WARNING, RESULT, BID] = [1, 2, 3, 4]
/** Before each sound, in ms. */
const SILENCE = 500

/** Plays announcements in their order. A warning that would come late is dropped; a result cuts in. */
export function announcer() {
  let queue: { path: string; type: number }[] = []
  let isPlaying = false
  const skip = () => {
    isPlaying = false
    onPlayNextAudio()
  }
  const player = new VexaAudioManager({
    onend() {
      isPlaying = false
      setTimeout(onPlayNextAudio, SILENCE)
    },
    onloaderror: skip,
    onplayerror: skip,
  })

  function onPlayNextAudio() {
    if (isPlaying || !queue.length) return
    isPlaying = true
    player.playAudio(queue.shift()!.path)
  }

  function onClearAudio() {
    queue = queue.filter(({ type }) => type === BID).slice(-1)
    player.stopAudio()
    isPlaying = false
  }

  return (type: number, path?: string) => {
    if (type === WARNING && isPlaying) return
    if (type === RESULT) onClearAudio()
    if (!path) return
    queue.push({ path, type })
    setTimeout(onPlayNextAudio, SILENCE)
  }
}

/** From the hall's first answer on, for the life of the page. */
export function listenToAnnouncements({ notify_config, live_topic, voice, offer_voice }: HallDetail) {
  if (!live_topic) return
  const announce = announcer()
  let isIntroduced = false
  new VexaChat(notify_config, {
    childTopic: [live_topic],
    success() {
      if (isIntroduced) return
      isIntroduced = true
      announce(INTRODUCTION, voice)
      announce(BID, offer_voice)
    },
    publishData(topic, message) {
      if (topic === live_topic && message.type === 601) announce(Number(message.data.type), message.data.path)
    },
  })
}
