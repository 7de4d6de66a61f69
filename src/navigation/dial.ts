import { debugAlert } from '@/core/settings'
import { isFixedPhoneNumber, isPhoneNumber } from '@/core/validators'
import { runtime } from '@/runtime'
import { VexaPlugin } from './plugin_vexa'

/** A hotline, or a landline as links write it. */
const isDialable = (number: string) => /^([48]00\d{7}|0\d{10,11})$/.test(number)

/** The server also sends numbers as such. */
export async function PlusDeviceDial(phone: string | number) {
  const text = `${phone}`
  const number = text.replaceAll('-', '')
  if (!isPhoneNumber(text) && !isFixedPhoneNumber(text) && !isDialable(number)) {
    runtime.dialogs.toast('电话号码格式错误')
    debugAlert(text)
    return
  }
  if ((await runtime.dialogs.confirm(number, '拨打电话')) !== 1) return
  if (VexaPlugin.CheckAndroidPermission('CALLPHONE') === 'permanentdenied') {
    VexaPlugin.OpenAndroidSystemPermission('CALLPHONE')
  }
  runtime.device.dial(number)
}
