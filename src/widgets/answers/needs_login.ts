import { getAccountId, getLoginState } from '@/core/user_records'
import { runtime } from '@/runtime'
import { createApp, getCurrentInstance } from 'vue'
import LoginEnded from './LoginEnded.vue'

/**
 * For a page that shows something of the user. When the login ends, the page and its child pages give way to a request
 * to log in. After the next login it starts anew; a screen that was opened for another user closes instead.
 */
export function needsLogin() {
  const { app } = getCurrentInstance()!.appContext
  const { window } = runtime
  const account = getAccountId()
  let ended = false

  runtime.on('UpdateLoginState', ({ LoginState }) => {
    if (!LoginState && !ended) end()
    if (!ended || !getLoginState()) return
    if (account && account !== getAccountId() && !window.parent) window.close()
    else window.reload()
  })

  function end() {
    ended = true
    const { title } = document
    app.unmount()
    for (const child of runtime.windows.all()) if (child.parent === window) child.close()
    window.busy = false
    createApp(LoginEnded, { title }).mount('#app')
  }
}
