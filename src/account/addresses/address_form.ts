import type { ExpressAddress } from './address_book'

/** The fields of an address in the order in which they are sent. */
export type AddressForm = Omit<ExpressAddress, 'id' | 'association'>

export const emptyAddress = (): AddressForm => ({
  addressee: '',
  tel: '',
  state: 0,
  city: 0,
  region: 0,
  address: '',
  is_default: 0,
})

/** What can't be missing, in the order in which it is checked, and what the user is told. */
export const requiredFields = {
  addressee: '请填写收货人',
  tel: '手机号格式错误',
  state: '请选择所在城市',
  city: '请选择所在城市',
  address: '请填写详细地址（街道、门牌、村镇）',
}
export type RequiredField = keyof typeof requiredFields

export const isMissing = (form: AddressForm, field: RequiredField) => !form[field] || form[field] === '0'

/** Error lines come and go a little after the tap that leaves a field: it would miss the row that moves. */
export const afterTap = (change: () => void) => void setTimeout(change, 200)
