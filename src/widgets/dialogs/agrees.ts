import { isInDoubt } from '@/core/doubts'
import { runtime } from '@/runtime'

/** Whether the user answers the phone's own question with yes. */
export const agrees = async (question: string) => (await runtime.dialogs.confirm(question, 'Vexa协会')) === 1

/** For what no request tells about: after a lost answer, only the user can decide whether to send it again. */
export const agreesToRepeat = async (path: string) =>
  !isInDoubt(path) || agrees('刚才提交的内容可能已经送达，是否再次提交？')
