import { useInSight } from '@/core/in_sight'
import { watch, type Ref } from 'vue'

/** The films in an element rest while their page is out of sight. Those in frames of other sites can't be told to. */
export function useRestingFilms(area: Readonly<Ref<HTMLElement | null>>) {
  const { inSight } = useInSight()
  let resting: HTMLVideoElement[] = []

  watch(inSight, (isSeen) => {
    if (isSeen) {
      for (const film of resting) if (film.isConnected) film.play().catch(() => {})
      resting = []
    } else {
      resting = [...(area.value?.querySelectorAll('video') ?? [])].filter(({ paused }) => !paused)
      for (const film of resting) film.pause()
    }
  })
}
