/** A plain text, and the range of it that a search has hit. The range is empty when there is none. */
export interface MarkedText {
  text: string
  start: number
  end: number
}

/** Marks the first occurrence of the keyword, exactly as it was typed. */
export function onGetTitleHtml(given?: string | number | null, keyword = ''): MarkedText {
  const text = `${given ?? ''}`
  const start = text.indexOf(keyword)
  return start < 0 ? { text, start: 0, end: 0 } : { text, start, end: start + keyword.length }
}
