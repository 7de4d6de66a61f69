import type { FromData } from '@/core/from_data'

/** Either the current pay password or the real name and its number prove who sets a new one. */
interface ChangePayPassword {
  ChangePassword: boolean
  OldPassword?: string
  real_name?: string
  cardid?: string
  FromData?: FromData | null
}

declare module '@/core/windows' {
  interface PageExtras {
    'account_security/account_security_list': { FromData?: FromData | null }
    'account_security/modify_password': { FromData?: FromData | null }
    'account_security/modify_success': Record<never, never>
    'account_security/change_bind_tel_1': { FromData?: FromData | null }
    'account_security/change_bind_tel_2': { FromData?: FromData | null }
    'account_security/change_bind_tel_3': { NewTel: string; FromData?: FromData | null }
    modify_bind_phone: Record<never, never>
    modify_phone_success: Record<never, never>
    'account_security/account_cancellation': { FromData?: FromData | null }

    'account_security/change_pay_password_1': { FromData?: FromData | null }
    'account_security/change_pay_password_2': ChangePayPassword
    'account_security/change_pay_password_3': ChangePayPassword & { FristPassword: string }
    'account_security/change_pay_password_success': { FromData?: FromData | null }
    'account_security/forget_pay_password': { FromData?: FromData | null }
  }
}
