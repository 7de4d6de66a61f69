import { VexaCreateWebview, type PageExtras, type PagePath } from '@/core/windows'
import { runtime } from '@/runtime'

/** What an account has to prove its owner with; phone and e-mail address as the server shows them to anybody. */
export interface FindPasswordAnswer {
  question?: SecurityQuestions | null
  tel?: string | null
  mail?: string | null
}
export type SecurityQuestions = Partial<
  Record<'question1' | 'question2' | 'question3', string | number | null>
>

/** Lays a page of the recovery over the one before it. */
export function openRecoveryPage<Page extends PagePath>(page: Page, extras?: PageExtras[Page]) {
  runtime.window.parent!.append(VexaCreateWebview(page, undefined, runtime.window.style, extras))
}

/** Tells the step indicator: 0 account, 1 identity check, 2 new password, 3 done. */
export const showResetStep = (ResetStep: number) =>
  runtime.window.parent!.fire('UpdateResetPasswordStep', { ResetStep })
