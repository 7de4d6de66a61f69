import type { Outside } from '../../src/runtime/browser/outside'

/** The push service: the browser's tab carries the number that an app's icon would. */
export const push: Outside['push'] = {
  setTagsWithAlias(tags, alias) {
    document.documentElement.dataset.push = JSON.stringify({ tags, alias })
  },
  clearBadge() {
    document.title = document.title.replace(/^\(\d+\) /, '')
  },
}
