import DOMPurify from 'dompurify'

/**
 * Texts may look as they like, but neither run anything nor ask the user for anything. The only way on is an
 * `<a>`, whose taps the page takes.
 */
export function makeSafe(markup: string, isRecording = false): string {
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
    if (!isOtherSite(frame.src)) {
      frame.remove()
      continue
    }
    frame.setAttribute('sandbox', 'allow-scripts allow-same-origin')
    // There the name of its site couldn't be seen.
    frame.allowFullscreen = isRecording
    const { height } = frame.style
    for (const name of ['class', 'style']) frame.removeAttribute(name)
    frame.style.height = height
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
  nameSites(text)
  return text.innerHTML
}

/**
 * A frame could pass for a part of the app, so its site stands below it. The text is cut there into parts that can't
 * leave their places: none hides or covers the name.
 */
function nameSites(text: Element) {
  const frames = text.querySelectorAll('iframe')
  if (!frames.length) return
  const page = text.ownerDocument
  const parts: HTMLElement[] = []
  function addPart(className: string, ...content: Node[]) {
    const part = Object.assign(page.createElement('div'), { className })
    part.append(...content)
    if (part.textContent.trim() || part.querySelector('img, video, audio')) parts.push(part)
  }
  for (const frame of frames) {
    liftOut(frame, text)
    const nodes = [...text.childNodes]
    addPart('part', ...nodes.slice(0, nodes.indexOf(frame)))
    const site = page.createElement('small')
    site.textContent = new URL(frame.src).host
    addPart('embedded', frame, site)
  }
  addPart('part', ...text.childNodes)
  text.replaceChildren(...parts)
}

/** Cuts the boxes around a frame in two there. What had nothing else in it goes: it would show as an empty box. */
function liftOut(frame: Element, text: Element) {
  for (let box = frame.parentElement!; box !== text; box = frame.parentElement!) {
    const rest = box.cloneNode() as Element
    while (frame.nextSibling) rest.append(frame.nextSibling)
    box.after(frame, rest)
    if (box.matches('ol'))
      (rest as HTMLOListElement).start = (box as HTMLOListElement).start + box.childElementCount
    for (const half of [box, rest]) if (!half.childElementCount && !half.textContent.trim()) half.remove()
  }
}

const isOtherSite = (address: string) =>
  URL.canParse(address) && /^https?:/i.test(address) && new URL(address).origin !== location.origin
