import DOMPurify from 'dompurify'

/** Texts may look as they like, but neither run anything nor ask the user for anything. */
export const makeSafe = (markup: string) =>
  DOMPurify.sanitize(markup, {
    USE_PROFILES: { html: true },
    ADD_TAGS: ['iframe'],
    FORBID_TAGS: ['style', 'form', 'input', 'textarea', 'select', 'button'],
  })

/** Only players of other sites are embedded, and they stay in their frames. Pictures load as they come into view. */
DOMPurify.addHook('afterSanitizeAttributes', (element) => {
  if (element.matches('img, iframe')) element.setAttribute('loading', 'lazy')
  if (!element.matches('iframe')) return
  element.setAttribute('sandbox', 'allow-scripts allow-same-origin')
  const address = element.getAttribute('src') ?? ''
  const isPlayer =
    /^https?:/i.test(address) && URL.canParse(address) && new URL(address).origin !== location.origin
  if (!isPlayer) element.remove()
})
