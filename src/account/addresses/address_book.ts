import { getCommonSuyStyle, VexaCreateWebview } from '@/core/windows'
import { GetFromData } from '@/core/from_data'
import type { FormFields } from '@/core/exchange'
import * as Code from '@/core/result_codes'
import { type EventName, runtime } from '@/runtime'
import { useAnswer } from '@/widgets/answers/answer'
import { agrees } from '@/widgets/dialogs/agrees'
import { useSending } from '@/widgets/forms/form'
import { woxGetAddressText } from '@/widgets/places/region_tables'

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

/** The address is saved also when the answer names no id. */
type Saved = { address_id?: ExpressAddress['id'] } | null

export const isDefaultAddress = (address: ExpressAddress) => Number(address.is_default) === 1

/** One line: the region followed by the detail. */
export const getAddressLine = ({ state, city, address }: ExpressAddress) =>
  woxGetAddressText(null, state, city) + address

/** The user's shipping addresses, which only the server keeps. */
export function useAddressBook(sort = (answer: ExpressAddress[]) => answer) {
  const answer = useAnswer<ExpressAddress[]>('express-address.html', {
    expect: 'list',
    onAnswer: (addresses) => addresses.splice(0, Infinity, ...sort(addresses)),
  })
  const { send } = useSending()

  /** The rows stay where they are. */
  async function setDefault({ id }: ExpressAddress) {
    const codes = { [Code.defaultAddressAlready]: () => {} }
    const { ok, code } = await send('express-address-default.html', { address: id }, { codes })
    const isDone = ok || code === Code.defaultAddressAlready
    if (isDone) for (const each of answer.data ?? []) each.is_default = each.id === id ? 1 : 0
    return isDone
  }

  const drop = (id: ExpressAddress['id']) => (answer.data = answer.data?.filter((each) => each.id !== id))

  async function remove({ id }: ExpressAddress) {
    if (!(await agrees('您确定要删除地址吗？'))) return false
    const { ok } = await send('express-address-delete.html', { address: id })
    if (ok) drop(id)
    return ok
  }

  /** Of several defaults only the topmost counts. */
  const isMarked = ({ id }: ExpressAddress) => id === answer.data?.find(isDefaultAddress)?.id

  return { answer, isMarked, load: answer.load, setDefault, drop, remove }
}

export type AddressBook = ReturnType<typeof useAddressBook>

/** For a form that closes once its address is saved. */
export function useAddressSaving() {
  const { sending, send } = useSending()

  /** Of a new address, or of the one with that id. Gives its id; nothing unless it has succeeded. */
  async function save(fields: FormFields, address_id?: ExpressAddress['id']) {
    const path = address_id ? 'express-address-edit.html' : 'express-address-add.html'
    const reply = await send<Saved>(path, { address_id, ...fields }, { expect: 'any' })
    return reply.ok ? { id: reply.data?.address_id ?? address_id } : undefined
  }
  return { sending, send, save }
}

/** The default address comes first. */
export function defaultFirst(addresses: ExpressAddress[]): ExpressAddress[] {
  const first = addresses.findLast(isDefaultAddress)
  return first ? [first, ...addresses.filter((address) => address !== first)] : addresses
}

/** Covers the page with the sheet for a new address, whose id comes back with the event. */
export function openNewAddressSheet(strFrom: string, strRefreshEvent: EventName) {
  const FromData = GetFromData(strFrom, strRefreshEvent)
  const sheet = VexaCreateWebview('address/create_new_address', undefined, getCommonSuyStyle(0, 0), {
    FromData,
  })
  runtime.window.append(sheet)
}
