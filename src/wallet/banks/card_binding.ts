import { useCountDown } from '@/core/count_down'
import type { FailHandler } from '@/core/exchange'
import { isAssocManagerAccount } from '@/core/user_records'
import { forgetWritten, passes, useSending } from '@/widgets/forms/form'
import { computed, reactive, ref, shallowRef } from 'vue'
import { CREDIT_CARD } from './bank_pay_data'
import { bindCard } from './bound_cards'

/** "2027-03" as the bank takes it, and as the form shows it. */
export const expirationOf = (month: string) => month && month.slice(5, 7) + month.slice(2, 4)
export const expirationText = (month: string) => `${month.slice(5, 7)}/${month.slice(0, 4)}`

/**
 * The two steps of binding a card. The server binds the card that the code was sent for, so an edit needs a new one. That of an
 * association is somebody's own.
 */
export function useCardBinding(holder: { name?: string; cardid?: string }) {
  const { name = '', cardid = '' } = isAssocManagerAccount() ? {} : holder
  const card = reactive({ type: 0, bank_card: '', vip_code: '', month: '', name, cardid, tel: '', sms: '' })
  const isCredit = computed(() => card.type === CREDIT_CARD)
  const fields = computed(() => {
    const { type, bank_card, name, cardid, tel, vip_code, month } = card
    return {
      type,
      bank_card,
      name,
      cardid,
      tel,
      ...(isCredit.value && { vip_code, expiration: expirationOf(month) }),
    }
  })

  const asking = useSending()
  const sending = ref(false)
  const sent = shallowRef<object>()
  /** The card that the server may hold: a request can arrive though its answer is lost. */
  const held = shallowRef<string>()
  const isEdited = computed(() => held.value !== undefined && held.value !== JSON.stringify(fields.value))
  let bound: { token_no?: string } | undefined
  const left = useCountDown(() => sent.value && 60)

  async function askForCode(onFail: FailHandler, changes?: { cardid: string }) {
    if (asking.sending.value) return
    const asked = JSON.stringify(fields.value)
    const body = { ...fields.value, ...changes }
    const reply = await asking.send('adapay-bind-sms.html', body, { onFail, waiting: true, changes: false })
    if (!reply.ok && reply.kind !== 'lost') return
    held.value = asked
    sent.value = reply.ok ? {} : undefined
    bound = undefined
  }

  /** Gives the new card's token, if it is known, once it is bound, and again for another try at paying with it. */
  async function bind() {
    if (sending.value || !passes([isEdited.value, '银行卡信息已修改，请重新获取验证码'])) return
    sending.value = true
    bound ??= await bindCard(card.bank_card, card.sms)
    sending.value = false
    if (bound) forgetWritten()
    return bound
  }

  const wait = computed(() => (isEdited.value ? 0 : left.value))
  return {
    card,
    isCredit,
    wait,
    wasSent: computed(() => Boolean(sent.value)),
    sending,
    askForCode,
    bind,
  }
}
