/*
 * Loads an image by its address and presents it as an answer, with the same loading, loaded and
 * failure state that a server reply has. The watcher starts a load at once and again whenever the
 * address changes, and `load` repeats it on demand. Each load checks the current address before it
 * writes its result.
 */
import type { Failure } from '@/core/server'
import { VEXA_NETWORK_ERROR } from '@/core/settings'
import type { Answer } from '@/widgets/answers/answer'
import { reactive, watch } from 'vue'
import type { DesignSize } from './raffle'

const lost: Failure = { ok: false, kind: 'lost', text: VEXA_NETWORK_ERROR }

/** A picture that a screen is built on, with its size: `<AnswerView>` draws the wait for it, and its loss. */
export function useServerPicture(address: () => string | undefined) {
  const picture = reactive({ load: () => load(address()) }) as Answer<DesignSize>

  async function load(src?: string) {
    // Without an address nothing is loaded and the state stays as it was.
    if (!src) return false
    Object.assign(picture, { loaded: false, loading: true, failure: undefined })
    const image = new Image()
    // Resolves to false on an error instead of rejecting, so a lost picture becomes a failure
    // state and not an exception.
    const isThere = await new Promise<boolean>((resolve) => {
      image.onload = () => resolve(true)
      image.onerror = () => resolve(false)
      image.src = src
    })
    const { naturalWidth: width, naturalHeight: height } = image
    // The natural pixels of the image serve as its design size.
    const state = isThere ? { loaded: true, data: { width, height } } : { failure: lost }
    // The address may have changed during the wait; a late picture must not overwrite the state of
    // the newer one.
    if (src === address()) Object.assign(picture, { loading: false, ...state })
    return isThere
  }

  watch(address, load, { immediate: true })
  return picture
}
