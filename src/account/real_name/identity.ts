import { checkCardNumber } from '@/core/validators'

/** Who somebody is: by identity card, or for Hong Kong and Macau by travel permit with birth date and gender. */
export interface Identity {
  mainland: boolean
  name: string
  cardid: string
  /** Year, month and day joined by "-". */
  birthday: string
  gender: 'm' | 'f'
}

export const emptyIdentity = (mainland = true): Identity => ({
  mainland,
  name: '',
  cardid: '',
  birthday: '',
  gender: 'm',
})

/** What the server gets. */
export const identityFields = ({ mainland, name, cardid, birthday, gender }: Identity) => ({
  name,
  cardid,
  ...(!mainland && { birthday, gender }),
})

/** For `passes`. */
export const identityChecks = ({
  mainland,
  name,
  cardid,
  birthday,
}: Identity): [failed: boolean, text: string][] => [
  [!name, '请输入真实姓名'],
  [!cardid, mainland ? '请输入身份证号码' : '请输入港澳回乡证号码'],
  [mainland && checkCardNumber(cardid) !== true, '您输入的身份证号码有误'],
  [!mainland && !birthday, '请输入出生日期'],
]
