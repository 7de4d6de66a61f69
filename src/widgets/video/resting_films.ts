import { useInSight } from '@/core/in_sight'
import { watch, type Ref } from 'vue'

/**
 * The films in an element rest below other pages, but for a picture in the picture: that, and what goes on in the
 * background, is the user's and his browser's choice. Those in frames of other sites can't be told to.
 */
export function useRestingFilms(area: Readonly<Ref<HTMLElement | null>>) {
  const { onTop } = useInSight()
  let resting: HTMLVideoElement[] = []

  watch(onTop, (isOnTop) => {
    if (isOnTop) {
      for (const film of resting) if (film.isConnected) film.play().catch(() => {})
      resting = []
    } else {
      resting = [...(area.value?.querySelectorAll('video') ?? [])].filter(
        (film) => !film.paused && film !== document.pictureInPictureElement,
      )
      for (const film of resting) film.pause()
    }
  })
}
