import type { FromData } from '@/core/from_data'

declare module '@/core/windows' {
  interface PageExtras {
    'personal/account_real_name_auth': { FromData?: FromData | null }
    'personal/footring_real_name_auth': Record<never, never>
    'personal/personal_authentication': Record<never, never>
    account_authentication_main: { From?: string }
    account_authentication_sub: Record<never, never>
  }
}
