import { HttpAjaxRequest } from '@/core/request'
import { HTTP_BASE_URL, VEXA_NETWORK_ERROR } from '@/core/settings'
import { getCommonSuyStyle, VexaCreateWebview } from '@/core/windows'
import { GetFromData } from '@/core/from_data'
import { runtime } from '@/runtime'
import { woxGetAddressText } from '@/widgets/places/region_tables'
import { ref, shallowRef } from 'vue'

/** A shipping address. */
export interface ExpressAddress {
  id: number | string
  addressee: string
  tel: string
  /** Ids of the region tables; a district of 0 is none. */
  state: number | string
  city: number | string
  region: number | string
  /** Street, house number, village. */
  address: string
  is_default: number | string
  /** The code of the provincial association; 0 or nothing when none was asked for. */
  association?: number | string | null
}

export const isDefaultAddress = (address: ExpressAddress) => Number(address.is_default) === 1

/** One line: the region followed by the detail. */
export const getAddressLine = ({ state, city, address }: ExpressAddress) =>
  woxGetAddressText(null, state, city) + address

/** The user's shipping addresses, which only the server keeps. */
export function useAddressBook(sort = (answer: ExpressAddress[]) => answer) {
  const addresses = shallowRef<ExpressAddress[]>([])
  const loaded = ref(false)
  /** The first load failed. */
  const failed = ref(false)
  /** What is under way: a second tap on the same button sends nothing. */
  const sent = new Set<string>()

  function load() {
    failed.value = false
    HttpAjaxRequest<ExpressAddress[] | null>(
      'GET',
      HTTP_BASE_URL + 'express-address.html',
      null,
      (answer) => {
        addresses.value = sort(answer ?? [])
        loaded.value = true
      },
      () => {
        if (loaded.value) runtime.dialogs.toast(VEXA_NETWORK_ERROR)
        else failed.value = true
      },
    )
  }

  function act(action: 'default' | 'delete', { id }: ExpressAddress, onSuccess: () => void) {
    const key = `${action} ${id}`
    if (sent.has(key)) return
    sent.add(key)
    const path = `express-address-${action}.html`
    HttpAjaxRequest('POST', HTTP_BASE_URL + path, { address: id }, onSuccess, null, null, {
      onEnd: () => sent.delete(key),
    })
  }

  /** The rows stay where they are. */
  const setDefault = (address: ExpressAddress, onSet?: () => void) =>
    act('default', address, () => {
      addresses.value = addresses.value.map((each) => ({
        ...each,
        is_default: each.id === address.id ? 1 : 0,
      }))
      onSet?.()
    })

  const remove = (address: ExpressAddress, onRemoved?: () => void) =>
    act('delete', address, () => {
      addresses.value = addresses.value.filter(({ id }) => id !== address.id)
      onRemoved?.()
    })

  /** Of several defaults only the topmost counts. */
  const isMarked = ({ id }: ExpressAddress) => id === addresses.value.find(isDefaultAddress)?.id

  return { isMarked, addresses, loaded, failed, load, setDefault, remove }
}

export type AddressBook = ReturnType<typeof useAddressBook>

/** The default address comes first. */
export function defaultFirst(addresses: ExpressAddress[]): ExpressAddress[] {
  const first = addresses.findLast(isDefaultAddress)
  return first ? [first, ...addresses.filter((address) => address !== first)] : addresses
}

/** Covers the page with the sheet for a new address, whose id comes back with the event. */
export function openNewAddressSheet(strFrom: string, strRefreshEvent: string) {
  const FromData = GetFromData(strFrom, strRefreshEvent)
  const sheet = VexaCreateWebview('address/create_new_address', undefined, getCommonSuyStyle(0, 0), {
    FromData,
  })
  runtime.window.append(sheet)
}
