import { useAnswer } from '@/widgets/answers/answer'
import type { GroupSmsList } from './group_sms'

/** Others of the office buy and send, too. `known`: how many there were when the page opened. */
export const useSmsLeft = (known: number) =>
  useAnswer<GroupSmsList>('gp-groupSms-1.html', { method: 'POST', initial: { sum_usable_sms_num: known } })
