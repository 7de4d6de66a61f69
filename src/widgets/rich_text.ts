import DOMPurify from 'dompurify'

/** Texts may look as they like, but neither run anything nor ask the user for anything. */
export const makeSafe = (markup: string) =>
  DOMPurify.sanitize(markup, {
    USE_PROFILES: { html: true },
    FORBID_TAGS: ['style', 'form', 'input', 'textarea', 'select', 'button'],
  })
