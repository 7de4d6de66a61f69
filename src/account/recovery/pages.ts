import type { FindPasswordAnswer } from './password_recovery'

declare module '@/core/windows' {
  interface PageExtras {
    reset_password_main: { Account?: string }
    reset_password_account: Record<never, never>
    reset_password_mode: FindPasswordAnswer & { account: string }
    question_find: Pick<FindPasswordAnswer, 'question'>
    tel_find: { tel: string }
    mail_find: { mail: string }
    set_new_password: { account: string }
    reset_password_succeed: Record<never, never>
  }
  interface PageEvents {
    UpdateResetPasswordStep: { ResetStep: number }
  }
}
