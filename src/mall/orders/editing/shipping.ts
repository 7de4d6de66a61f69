/*
 * Shipping helpers for the order pages: the request form of chosen transport modes, the ways to
 * enter or pick an address, and the question that confirms it. `confirmAddress` ties the last two
 * together, since a refusal leads on to the sheet or the picker. Their result comes back later as
 * an event, not as a return value.
 */
import { openNewAddressSheet } from '@/account/addresses/address_book'
import type { TransportEntry } from '@/mall/goods/postage'
import type { Figure } from '@/core/format'
import { GetFromData } from '@/core/from_data'
import { openPage } from '@/navigation/openers/common'
import { confirm } from '@/widgets/dialogs/confirm'
import { woxGetAddressText, woxGetCityName } from '@/widgets/places/region_tables'
import type { ShippingAddress } from '../records/mall_order'

/** The chosen modes, by the keys of their goods. */
export type TransportChoices = Record<string, TransportEntry>

/**
 * Only the type is sent, without the price: `{ a: { type: 2, price: 5 } }` becomes `{ a: 2 }`.
 */
export const transportFields = (choices: TransportChoices) =>
  Object.fromEntries(Object.entries(choices).map(([key, { type }]) => [key, type]))

export const regionOf = ({ state, city }: ShippingAddress) => [
  woxGetAddressText(null, state),
  woxGetCityName(state, city),
]

/** Both answer with `RefreshAddressInfo`. */
export const openNewAddress = () => openNewAddressSheet('order', 'RefreshAddressInfo')
export const openAddressPicker = (AddressID?: Figure) =>
  openPage(
    'address/select_address',
    { AddressID, FromData: GetFromData('order', 'RefreshAddressInfo') },
    { id: 'order_select_address' },
  )

/**
 * The dialog text is built with `&nbsp;` and `<br>`, so it is read as markup. What users have
 * typed must be escaped first: "A<B" becomes "A&lt;B". A missing part gives an empty text.
 */
const asMarkup = (text = '') => Object.assign(document.createElement('p'), { textContent: text }).innerHTML

/** Whether the user wants the order sent there; if not, the way to another address has been opened. */
export async function confirmAddress(id: Figure | undefined, address: ShippingAddress = {}) {
  // Without an id there is nothing to confirm, so the answer is false even when the user goes on
  // to enter an address.
  if (!id) {
    const ConfirmTipText = '尚未填写收货地址，请先填写收货地址'
    if ((await confirm({ ConfirmTipText, buttons: ['', '确认'], ShowClose: false })) === 1) openNewAddress()
    return false
  }
  const lines = [regionOf(address), [address.address], [address.addressee, address.tel]]
  const answer = await confirm({
    Title: '确认收货地址',
    ConfirmTipText: lines.map((line) => line.map(asMarkup).join('&nbsp;&nbsp;')).join('<br>'),
    buttons: ['修改', '确认'],
    ShowClose: false,
  })
  // 0 is the button for changing, 1 the one for confirming. Another answer opens nothing and still
  // counts as a no.
  if (answer === 0) openAddressPicker(id)
  return answer === 1
}
