import { runtime } from '@/runtime'
import { ref } from 'vue'
import { oncePerPage } from './in_sight'
import { getLoginState } from './user_records'

/** Whether somebody is logged in, for what a page draws. */
export const useLoggedIn = oncePerPage(() => {
  const isLoggedIn = ref(getLoginState())
  runtime.on('UpdateLoginState', () => (isLoggedIn.value = getLoginState()))
  return isLoggedIn
})
