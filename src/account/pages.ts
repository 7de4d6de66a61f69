import type { FromData, LoginExtras } from '@/navigation/from_data'
import type { ExpressAddress } from './address_book'
import type { FindPasswordAnswer } from './password_recovery'
import type { Prize } from './registration'

/** Either the current pay password or the real name and its number prove who sets a new one. */
interface ChangePayPassword {
  ChangePassword: boolean
  OldPassword?: string
  real_name?: string
  cardid?: string
  FromData?: FromData | null
}

/** The event that takes the address's id, and the window that waits for it. */
interface AddressAnswer {
  FromViewId?: string
  RefreshEvent?: string
}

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
    account_login_by_tel: LoginExtras & { TelNumber?: string }

    account_register_main: { Quick?: boolean; FromData?: FromData | null }
    account_register_sub: Record<never, never>
    account_register_succeed: { PrizeData?: Prize[] | null; FromData?: FromData | null }
    account_register_gift_package: { PrizeData: Prize[] }

    'personal/account_real_name_auth': { FromData?: FromData | null }
    'personal/footring_real_name_auth': Record<never, never>
    'personal/personal_authentication': Record<never, never>
    account_authentication_main: { From?: string }
    account_authentication_sub: Record<never, never>

    'account_security/account_security_list': { FromData?: FromData | null }
    'account_security/modify_password': { FromData?: FromData | null }
    'account_security/modify_success': Record<never, never>
    'account_security/change_bind_tel_1': { FromData?: FromData | null }
    'account_security/change_bind_tel_2': { FromData?: FromData | null }
    'account_security/change_bind_tel_3': { NewTel: string; FromData?: FromData | null }
    'account_security/account_cancellation': { FromData?: FromData | null }

    reset_password_main: Record<never, never>
    reset_password_account: Record<never, never>
    reset_password_mode: FindPasswordAnswer
    question_find: Pick<FindPasswordAnswer, 'question'>
    tel_find: { tel: string }
    mail_find: { mail: string }
    set_new_password: Record<never, never>
    reset_password_succeed: Record<never, never>

    'account_security/change_pay_password_1': { FromData?: FromData | null }
    'account_security/change_pay_password_2': ChangePayPassword
    'account_security/change_pay_password_3': ChangePayPassword & { FristPassword: string }
    'account_security/change_pay_password_success': { FromData?: FromData | null }
    'account_security/forget_pay_password': { FromData?: FromData | null }

    'personal/personal_account_info': { FromData?: FromData | null }
    'personal/change_nick_name': { FromData?: FromData | null }
    'personal/change_house_number': { FromData?: FromData | null }
    'personal/change_house_address': { FromData?: FromData | null }
    'personal/change_house_lnglat': { FromData?: FromData | null }
    'personal/personal_email': Record<never, never>
    user_vip_level: Record<never, never>
    my_honor: Record<never, never>
    my_honor_statistics: Record<never, never>
    my_honor_details: Record<never, never>

    'address/view_address': Record<never, never>
    'address/select_address': { AddressID?: number | string | null; FromData?: FromData | null }
    'address/create_new_address': { FromData?: FromData | null }
    'address/edit_address': { addressData: ExpressAddress; FromData?: FromData | null }
    mall_select_address: AddressAnswer & { ShowManager?: boolean }
    mall_management_address: AddressAnswer
    /** Edits the address that is given as JSON text; without one it adds an address. */
    shop_new_address_main: AddressAnswer & { AddressDetail?: string }
    shop_new_address_sub: Record<never, never>
  }
}
