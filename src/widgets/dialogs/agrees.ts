import { runtime } from '@/runtime'

/** Whether the user answers the phone's own question with yes, before its subject `ends`. */
export const agrees = async (question: string, ends?: Promise<unknown>) =>
  (await runtime.dialogs.confirm(question, 'Vexa协会', undefined, ends)) === 1
