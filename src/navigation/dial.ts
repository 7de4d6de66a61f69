import { debugAlert } from '@/core/settings'
import { isFixedPhoneNumber, isPhoneNumber, plainDigits } from '@/core/validators'
import { runtime } from '@/runtime'
import { VexaPlugin } from './plugin_vexa'

/** A mobile number, a landline, or a hotline; links write them without dashes. */
function isDialable(number: string) {
  const local = number.replace(/^\+86-?/, '0')
  const digits = local.replaceAll('-', '')
  return isPhoneNumber(local) || isFixedPhoneNumber(local) || /^([48]00\d{7}|0\d{10,11})$/.test(digits)
}

/** The numbers of a text, however their dashes stand, and their extensions. */
const NUMBERS =
  /([48]00(?:-?\d){7}|0[12]\d(?:-?\d){8}|\+?(?:\d{10,}|(?:\d+-)+?\d{7,}|\d[\d-]{6,}\d))(?:(?:[-,]+|\s*[转分机号]+\s*)(\d{1,6})(?![\d-]))?(?!\d)/g

/** The server also sends numbers as such. The first one is dialled. */
export async function PlusDeviceDial(phone: string | number) {
  const found = [...plainDigits(`${phone}`).matchAll(NUMBERS)]
  const [, text, extension] = found.find(([, number]) => isDialable(number!)) ?? []
  if (!text) {
    runtime.dialogs.toast('电话号码格式错误')
    debugAlert(`${phone}`)
    return
  }
  // Phones wait at a comma before they dial on.
  const number = text.replaceAll('-', '') + (extension ? `,${extension}` : '')
  if ((await runtime.dialogs.confirm(number, '拨打电话')) !== 1) return
  if (VexaPlugin.CheckAndroidPermission('CALLPHONE') === 'permanentdenied') {
    VexaPlugin.OpenAndroidSystemPermission('CALLPHONE')
  }
  runtime.device.dial(number)
}
