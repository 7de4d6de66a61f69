import type { FromData } from '@/core/from_data'

declare module '@/core/windows' {
  interface PageExtras {
    'personal/personal_account_info': { FromData?: FromData | null }
    'personal/change_nick_name': { FromData?: FromData | null }
    'personal/change_house_number': { FromData?: FromData | null }
    'personal/change_house_address': { FromData?: FromData | null }
    'personal/change_house_lnglat': { FromData?: FromData | null }
    'personal/personal_email': Record<never, never>
    user_vip_level: Record<never, never>
  }
  interface PageEvents {
    RefreshAccountInfo: void
  }
}
