import { runtime } from '@/runtime'

/** Whether the user answers the phone's own question with yes. */
export const agrees = async (question: string) => (await runtime.dialogs.confirm(question, 'Vexa协会')) === 1
