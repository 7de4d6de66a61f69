/** The association's web pages, which the app shows in its viewer. */
export function webPage(path: string): string | undefined {
  return pages[path]
}

const pages: Record<string, string> = {}
