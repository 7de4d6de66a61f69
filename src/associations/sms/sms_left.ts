import { useAnswer } from '@/widgets/answers/answer'
import { ref } from 'vue'
import type { GroupSmsList } from './group_sms'

/** Others of the office buy and send, too. `known`: how many there were when the page opened. */
export function useSmsLeft(known: number) {
  const left = ref(known)
  const { load, renew } = useAnswer<GroupSmsList>('gp-groupSms-1.html', {
    method: 'POST',
    initial: {},
    onAnswer: ({ sum_usable_sms_num }) => (left.value = Number(sum_usable_sms_num ?? left.value)),
  })
  return { left, load, renew }
}
