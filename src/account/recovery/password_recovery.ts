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

/** Where each page lies in the step indicator: 0 account, 1 identity check, 2 new password, 3 done. */
const steps: Partial<Record<PagePath, number>> = {
  reset_password_mode: 1,
  set_new_password: 2,
  reset_password_succeed: 3,
}

/** Lays a page of the recovery over the one before it, and hands it what that one knows. */
export function openRecoveryPage<Page extends PagePath>(page: Page, extras?: PageExtras[Page]) {
  const recovery = runtime.window.parent!
  const known = { ...runtime.window.extras, ...extras } as PageExtras[Page]
  recovery.append(VexaCreateWebview(page, undefined, runtime.window.style, known))
  const ResetStep = steps[page]
  if (ResetStep) recovery.fire('UpdateResetPasswordStep', { ResetStep })
}
