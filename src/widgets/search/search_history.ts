import { plusStorageGetNewest, plusStorageRemoveItem, plusStorageSetItem } from '@/core/storage'
import { shallowReactive } from 'vue'

/** How a history is kept under its key. */
interface HistoryForm {
  read(text: string): string[]
  add(words: string[], word: string): string[]
  /** Nothing removes the key. */
  write(words: string[]): string | undefined
}

/** A list of the last ten keywords, the oldest first. */
export const lastTen: HistoryForm = {
  read: (text) => JSON.parse(text).map(String),
  add: (words, word) => [...words, word].slice(-10),
  write: (words) => JSON.stringify(words),
}

/** An object of all keywords, the newest first. By hand: an object would put the numbers among them in front. */
export const newestFirst: HistoryForm = {
  read: (text) => [...new Set<string>(text.match(/"(?:[^"\\]|\\.)*"/g)?.map((word) => JSON.parse(word)))],
  add: (words, word) => [word, ...words],
  write(words) {
    const members = words.map((word) => `${JSON.stringify(word)}:${JSON.stringify(word)}`)
    return words.length ? `{${members.join()}}` : undefined
  },
}

/** The keywords that were searched; one that is searched again keeps its place. */
export function useSearchHistory(key: string, form = lastTen) {
  function read() {
    try {
      return form.read(plusStorageGetNewest(key) ?? '[]')
    } catch {
      return []
    }
  }

  function keep(words: string[]) {
    history.words = words
    const text = form.write(words)
    if (text) plusStorageSetItem(key, text)
    else plusStorageRemoveItem(key)
  }

  const history = shallowReactive({
    words: read(),
    add(word: string) {
      const words = read()
      if (word && !words.includes(word)) keep(form.add(words, word))
    },
    remove: (word: string) => keep(read().filter((other) => other !== word)),
    clear: () => keep([]),
  })
  return history
}
