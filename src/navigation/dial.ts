import { debugAlert } from '@/core/settings'
import { isFixedPhoneNumber, isPhoneNumber, plainDigits } from '@/core/validators'
import { runtime } from '@/runtime'
import { VexaPlugin } from './plugin_vexa'

/** A hotline, or a landline as links write it. */
const isDialable = (number: string) => /^([48]00\d{7}|0\d{10,11})$/.test(number)

/** The first number of a text, however its dashes stand, and an extension. */
const FIRST =
  /(\+?(?:\d+-)*?\d{7,}|[48]00(?:-?\d){7}|0[12]\d(?:-?\d){8}|\+?\d[\d-]{6,}\d)(?:[-,转分机]+(\d{1,6}))?(?!\d)/

/** The server also sends numbers as such. */
export async function PlusDeviceDial(phone: string | number) {
  const [, text = '', extension] = FIRST.exec(plainDigits(`${phone}`)) ?? []
  const local = text.replace(/^\+86-?/, '0')
  if (!isPhoneNumber(local) && !isFixedPhoneNumber(local) && !isDialable(local.replaceAll('-', ''))) {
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
