import { getAccountId, getLoginState } from '@/core/user_records'
import { getCommonSuyStyle, VexaCreateWebview } from '@/core/windows'
import { runtime, type AppWindow } from '@/runtime'

/**
 * For a page that shows something of the user. When the login ends, a request to log in covers the page and its child
 * pages. They are as they were once the same user is back; for another one the screen closes.
 */
export function needsLogin() {
  const { window } = runtime
  let owner = getLoginState() && getAccountId()
  let notice: AppWindow | undefined

  runtime.on('UpdateLoginState', () => {
    if (!getLoginState()) {
      // A visitor has nothing to hide.
      if (owner) cover()
    } else if (owner && owner !== getAccountId()) {
      if (window.parent) window.reload()
      else window.close()
    } else {
      owner = getAccountId()
      notice?.close()
      notice = undefined
    }
  })

  function cover() {
    if (notice) return
    // With a `left`, as content has: it is no half screen that could be left alone.
    notice = VexaCreateWebview('login_ended', undefined, { ...getCommonSuyStyle(0, 0), left: '0px' })
    window.append(notice)
  }
}
