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
    // Browsers block "http:" in a page that came by HTTPS.
    const address = frame.src.replace(/^http:/, location.protocol)
    if (!isOtherSite(address)) {
      frame.remove()
      continue
    }
    frame.src = address
    frame.loading = 'lazy'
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
    const parts = showsItself(drawing) ? [] : partsOf(drawing)
    if (!parts.length) continue
    makeRoomAround(drawing)
    drawing.replaceWith(...parts)
  }
  return text
}

/** Markup in a drawing can't be made safe, and to pictures in it, WeChat's server is told whose page asks. */
function showsItself(drawing: Element) {
  // Drawing programs keep data of their own in some.
  if (drawing.querySelector('foreignObject:not([requiredExtensions])')) return false
  const pictures = [drawing, ...drawing.querySelectorAll('*')].flatMap(picturesOf)
  return !pictures.some(({ src }) => isOtherSite(src))
}

/** A field in it can bear the name of any of its methods. */
const isForm = (part: Element) => part instanceof HTMLFormElement

/**
 * What a drawing says and shows, in its order, as parts of the text. The looks of its words were meant for its ground and
 * its own measure.
 */
function partsOf(part: Element): Node[] {
  // Of the ways to draw a thing, browsers take the first.
  if (isForm(part) || part.matches('switch > :not(:first-child)')) return []
  const isMarkup = part instanceof HTMLElement
  const hasWords = isMarkup || part.matches('text, text *, foreignObject')
  const inner = [...part.childNodes].flatMap((node) =>
    node instanceof Element ? partsOf(node) : hasWords ? node : [],
  )
  const pictures = picturesOf(part)
  const parts = [...pictures, ...inner]
  if (isMarkup) {
    const { width, display } = part.style
    part.removeAttribute('style')
    if (display === 'none') part.style.display = display
    if (part.matches('img, video, iframe')) {
      part.style.width = width
      return [...pictures, part]
    }
    part.replaceChildren(...parts)
    return [part]
  }
  if (part.matches('text, tspan[y], tspan[dy], foreignObject')) {
    const line = part.ownerDocument.createElement('div')
    line.append(...parts)
    return [line]
  }
  const isFigure = !parts.length && part.matches('svg') && part.querySelector('path')
  return isFigure ? [part] : parts
}

/** Those that only a drawing or a style shows. */
function picturesOf(part: Element) {
  // In older browsers, formulas have no style.
  const grounds = `${(part as HTMLElement).style?.backgroundImage}`.matchAll(/url\("(.+?)"\)/g)
  const addresses = Array.from(grounds, ([, address]) => address)
  if (part.localName === 'image')
    addresses.push(part.getAttribute('href') ?? part.getAttribute('xlink:href') ?? '')
  return addresses.flatMap((src) =>
    src ? Object.assign(part.ownerDocument.createElement('img'), { src }) : [],
  )
}

/** The boxes around a drawing are as high as it, or as nothing, and have no lines. */
function makeRoomAround(drawing: Element) {
  for (let box = drawing.parentElement; box && !isForm(box); box = box.parentElement) {
    const { style } = box
    style.height = style.maxHeight = ''
    if (parseFloat(style.lineHeight) === 0) style.lineHeight = ''
    if (parseFloat(style.fontSize) === 0) style.fontSize = ''
  }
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
