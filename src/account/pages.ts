import type { FromData, LoginExtras } from '@/navigation/from_data'

declare module '@/core/windows' {
  interface PageExtras {
    account_login: LoginExtras
    account_login_sub: Record<never, never>
    account_login_tel_verify: {
      Account: string
      TelNumber: string
      UpdateViewId?: string
      UpdateEventName?: string
      FromData?: FromData | null
    }
    'personal/account_real_name_auth': { FromData?: FromData | null }
    reset_password_main: Record<never, never>
  }
}
