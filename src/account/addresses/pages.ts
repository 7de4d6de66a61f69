import type { FromData } from '@/core/from_data'
import type { EventName } from '@/runtime'
import type { ExpressAddress } from './address_book'

/** The event that takes the address's id, and the window that waits for it. */
interface AddressAnswer {
  FromViewId?: string
  RefreshEvent?: EventName
}

declare module '@/core/windows' {
  interface PageExtras {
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
  interface PageEvents {
    RefreshAddressList: { DeletedID?: number | string } | undefined
    /** The address book names an address by `AddressID`, its older pages by `address_id`. */
    RefreshAddressInfo: { AddressID?: number | string; address_id?: string; Op?: 'delete' } | undefined
  }
}
