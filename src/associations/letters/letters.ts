import { isAssocManagerAccount } from '@/core/user_records'
import { askServer, openPage } from '@/navigation/openers/common'
import { checkLogin } from '@/core/authentication'
import { useProposalList } from '@/news/complaints/proposal_list'
import { runtime } from '@/runtime'
import { onUnmounted, ref } from 'vue'
import { relationOf, type AssocData } from '../membership/membership'

export const openLetter = (MailKey: string) => openPage('assoc_mail_detail', { MailKey })

export function useLetters(AssocNumber: string) {
  const number = encodeURIComponent(AssocNumber)
  const { list, isAtLimit } = useProposalList((page) => `vexa${number}-proposal-${page}.html`)

  const mayWrite = ref(!isAssocManagerAccount())
  onUnmounted(runtime.on('UpdateLoginState', () => (mayWrite.value = !isAssocManagerAccount())))

  async function write() {
    if (!checkLogin()) return
    if (isAtLimit()) return runtime.dialogs.toast('每日最多可写信2次，您今天写信次数已经达到上限')
    await askServer<{ my?: Record<string, AssocData> | null }>(
      'POST',
      'association.html',
      ({ my }) => {
        const own = Object.values(my ?? {}).find(({ number }) => `${number}` === AssocNumber)
        if (relationOf(own?.status).joined) openPage('assoc_write_mail', { AssocNumber })
        else runtime.dialogs.toast('只有本协会会员才能写信')
      },
      { body: { adcode: 0 } },
    )
  }
  return { list, mayWrite, write }
}
