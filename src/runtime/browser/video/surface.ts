import type { VideoStyles } from '../../types'
import css from './surface.css?inline'

export type Surface = ReturnType<typeof createSurface>

/** The picture of a stream in a page's element. */
export function createSurface(area: HTMLElement, { objectFit = 'contain', muted = false }: VideoStyles) {
  const page = area.ownerDocument
  const box = Object.assign(page.createElement('div'), { className: 'video-surface', hidden: true })
  const add = <Tag extends keyof HTMLElementTagNameMap>(
    tag: Tag,
    fields: Partial<HTMLElementTagNameMap[Tag]>,
  ) => box.appendChild(Object.assign(page.createElement(tag), fields))

  add('style', { textContent: css })
  const video = add('video', { playsInline: true, muted })
  video.style.objectFit = objectFit
  const sound = add('button', {
    className: 'video-sound',
    textContent: '点击开启声音',
    hidden: true,
    onclick: () => setSilent(false),
  })
  area.append(box)

  function setSilent(isSilent: boolean) {
    video.muted = isSilent
    sound.hidden = !isSilent
  }

  /** Without a tap a browser may allow only a silent start. Other failures are the stream's, which tells of them. */
  function play() {
    video.play().catch((error: Error) => {
      if (error.name !== 'NotAllowedError' || video.muted) return
      setSilent(true)
      play()
    })
  }

  /** Frees the decoder. */
  function empty() {
    video.removeAttribute('src')
    video.load()
  }

  return { box, video, add, play, empty }
}
