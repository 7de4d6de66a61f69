import DOMPurify from 'dompurify'

/**
 * Texts may look as they like, but neither run anything nor ask the user for anything. The only way on is an
 * `<a>`, whose taps the page takes.
 */
export function makeSafe(markup: string): string {
  const text = DOMPurify.sanitize(markup, {
    USE_PROFILES: { html: true },
    ADD_TAGS: ['iframe'],
    FORBID_TAGS: ['style', 'form', 'input', 'textarea', 'select', 'button', 'map', 'area'],
    FORBID_ATTR: ['usemap'],
    RETURN_DOM: true,
  })
  // A frameset has no body.
  if (!text) return ''
  for (const picture of text.querySelectorAll('img')) {
    picture.loading = 'lazy'
    if (!picture.hasAttribute('alt')) picture.alt = ''
  }
  for (const video of text.querySelectorAll('video')) video.controls = true
  // Players of other sites may be embedded; they can't leave their frames.
  for (const frame of text.querySelectorAll('iframe')) {
    if (!isOtherSite(frame.getAttribute('src') ?? '')) {
      frame.remove()
      continue
    }
    frame.setAttribute('sandbox', 'allow-scripts allow-same-origin')
    frame.allowFullscreen = true
    if (Number(frame.width) && Number(frame.height))
      frame.style.aspectRatio = `${frame.width} / ${frame.height}`
  }
  for (const table of text.querySelectorAll('table')) {
    if (table.parentElement!.closest('table')) continue
    const scroller = document.createElement('div')
    scroller.className = 'wide'
    table.replaceWith(scroller)
    scroller.append(table)
  }
  return text.innerHTML
}

const isOtherSite = (address: string) =>
  URL.canParse(address) && /^https?:/i.test(address) && new URL(address).origin !== location.origin
