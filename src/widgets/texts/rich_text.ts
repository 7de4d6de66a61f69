import DOMPurify from 'dompurify'
import { ringParts } from './ring_text'

/**
 * Texts may look as they like, but neither run anything nor ask the user for anything. The only way on is an
 * `<a>`, whose taps the page takes.
 */
export function makeSafe(markup: string): string {
  const text = DOMPurify.sanitize(withMedia(markup), {
    USE_PROFILES: { html: true, svg: true },
    ADD_TAGS: ['iframe'],
    FORBID_TAGS: ['style', 'form', 'input', 'textarea', 'select', 'button', 'map', 'area'],
    FORBID_ATTR: ['usemap'],
    RETURN_DOM: true,
  })!
  for (const link of text.querySelectorAll('svg a')) link.replaceWith(...link.childNodes)
  for (const picture of text.querySelectorAll('img')) {
    picture.loading = 'lazy'
    // Some servers refuse their pictures to other sites' pages.
    picture.referrerPolicy = 'no-referrer'
    if (!picture.hasAttribute('alt')) picture.alt = ''
  }
  for (const video of text.querySelectorAll('video')) video.controls = true
  // Players of other sites may be embedded; they can't leave their frames.
  for (const frame of text.querySelectorAll('iframe')) {
    if (!isOtherSite(frame.src)) {
      frame.remove()
      continue
    }
    // Browsers block "http:" in a page that came by HTTPS.
    frame.src = frame.src.replace(/^http:/, location.protocol)
    frame.setAttribute('sandbox', 'allow-scripts allow-same-origin')
    frame.allowFullscreen = true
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
  fitBoxes(text)
  keepRingsWhole(text)
  nameSites(text)
  return text.innerHTML
}

/** The markup of an article of WeChat, with its pictures and players where the app looks for them. */
function withMedia(markup: string) {
  const text = new DOMParser().parseFromString(markup, 'text/html').body
  // There, a script loads them once they are in sight.
  for (const media of text.querySelectorAll<HTMLElement>('img, video, iframe'))
    if (media.dataset.src?.includes('//')) media.setAttribute('src', media.dataset.src)
  for (const drawing of text.querySelectorAll('svg')) {
    const pictures = drawing.textContent.trim() ? [] : picturesIn(drawing)
    if (pictures.length) drawing.replaceWith(...pictures)
  }
  return text
}

/** Posters are drawings that only hold pictures together. */
function picturesIn(drawing: SVGSVGElement) {
  const parts = [drawing, ...drawing.querySelectorAll<SVGElement | HTMLElement>('*')]
  return parts.flatMap((part) => {
    const names = part.matches('image, img') ? ['src', 'href', 'xlink:href'] : []
    const address =
      /url\("(.+?)"\)/.exec(part.style.backgroundImage)?.[1] ??
      names.map((name) => part.getAttribute(name)).find(Boolean)
    return address ? Object.assign(drawing.ownerDocument.createElement('img'), { src: address }) : []
  })
}

/** Office programs and editors set a text for a page of its own width. */
function fitBoxes(text: Element) {
  for (const { style, textContent } of text.querySelectorAll<HTMLElement>('[style]:not(video):not(svg)')) {
    // Nobody can scroll to what lies left of the screen.
    for (const side of ['marginLeft', 'marginRight'] as const)
      if (style[side].startsWith('-')) style[side] = ''
    // A box grows with its words, unless it hides them.
    if (!textContent.trim()) continue
    if (parseFloat(style.height)) [style.minHeight, style.height] = [style.height, '']
    if (parseFloat(style.maxHeight)) style.maxHeight = ''
  }
}

function keepRingsWhole(text: Element) {
  const words = document.createTreeWalker(text, NodeFilter.SHOW_TEXT)
  const found: Text[] = []
  while (words.nextNode()) found.push(words.currentNode as Text)
  for (const word of found) {
    const parts = ringParts(word.data)
    if (parts.length < 2 || word.parentElement!.closest('svg')) continue
    const whole = (ring: string) =>
      Object.assign(document.createElement('span'), { className: 'ring', textContent: ring })
    word.replaceWith(...parts.map((part, index) => (index % 2 && part.length < 20 ? whole(part) : part)))
  }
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
    if (part.textContent.trim() || part.querySelector('img, video, audio, svg')) parts.push(part)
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
