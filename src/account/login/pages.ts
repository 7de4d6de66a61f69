import type { FromData } from '@/core/from_data'
import type { LoginExtras } from '@/core/authentication'
import type { EventName } from '@/runtime'
import type { Prize } from './registration'

declare module '@/core/windows' {
  interface PageExtras {
    account_login: LoginExtras
    account_login_sub: Record<never, never>
    account_login_tel_verify: {
      Account: string
      TelNumber: string
      UpdateViewId?: string
      UpdateEventName?: EventName
      FromData?: FromData | null
    }
    account_login_by_tel: LoginExtras & { TelNumber?: string }

    account_register_main: { Quick?: boolean; Tel?: string; FromData?: FromData | null }
    account_register_sub: Record<never, never>
    account_register_succeed: { PrizeData?: Prize[] | null; FromData?: FromData | null }
    account_register_gift_package: { PrizeData?: Prize[] }
  }
  interface PageEvents {
    LoginSucceed: void
    CloseRegisterPrizeView: void
  }
}
