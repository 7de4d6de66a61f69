/*
 * Lists an association's letters and opens the pages to read or write one. Writing passes two
 * checks in turn, the login and then the daily limit, before its page opens.
 */
import { isAssocManagerAccount } from '@/core/user_records'
import { openPage } from '@/navigation/openers/common'
import { checkLogin } from '@/core/authentication'
import { useProposalList } from '@/news/complaints/proposal_list'
import { runtime } from '@/runtime'
import { onUnmounted, ref } from 'vue'

export const openLetter = (MailKey: string) => openPage('assoc_mail_detail', { MailKey })

export function useLetters(AssocNumber: string) {
  const number = encodeURIComponent(AssocNumber)
  const { list, refusesMore } = useProposalList((page) => `vexa${number}-proposal-${page}.html`)

  const mayWrite = ref(!isAssocManagerAccount())
  // The right to write is worked out again at each login change. `runtime.on` gives the function
  // that stops listening, so call this during a component's setup.
  onUnmounted(runtime.on('UpdateLoginState', () => (mayWrite.value = !isAssocManagerAccount())))

  async function write() {
    if (!checkLogin()) return
    if (await refusesMore('每日最多可写信2次，您今天写信次数已经达到上限')) return
    openPage('assoc_write_mail', { AssocNumber })
  }
  return { list, mayWrite, write }
}
