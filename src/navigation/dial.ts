import { debugAlert } from '@/core/settings'
import { isFixedPhoneNumber, isPhoneNumber } from '@/core/validators'
import { runtime } from '@/runtime'
import { VexaPlugin } from './plugin_vexa'

export async function PlusDeviceDial(phone: string) {
  if (!isPhoneNumber(phone) && !isFixedPhoneNumber(phone)) {
    runtime.dialogs.toast('电话号码格式错误')
    debugAlert(phone)
    return
  }
  const number = phone.replace('-', '')
  if ((await runtime.dialogs.confirm(number, '拨打电话')) !== 1) return
  if (VexaPlugin.CheckAndroidPermission('CALLPHONE') === 'permanentdenied') {
    VexaPlugin.OpenAndroidSystemPermission('CALLPHONE')
  }
  runtime.device.dial(number)
}
