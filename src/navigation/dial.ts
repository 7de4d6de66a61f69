import { debugAlert } from '@/core/settings'
import { plainDigits } from '@/core/validators'
import { runtime } from '@/runtime'
import { VexaPlugin } from './plugin_vexa'

/** Mobile numbers, hotlines and landlines, however their dashes stand, and what else looks like a landline. */
const KINDS = [
  /(?:\+86-?|0)?1[3-9]\d{9}/,
  /[48]00(?:-?\d){7}/,
  /(?:\+86-?0?|0)(?:[12]\d(?:-?\d){8}|[3-9]\d\d(?:-?\d){7,8}?)/,
  /\+?(?:\d{3,}-\d{8,}|\d{4,}-\d{7,})/,
]
const EXTENSION = /(?:[-,]+|\s*[转分机号]+\s*)(\d{1,6})(?![\d-])/
const NUMBER = new RegExp(
  `(?:^|[^\\d+])(${KINDS.map(({ source }) => source).join('|')})(?:${EXTENSION.source})?(?!\\d)`,
)

/** The server also sends numbers as such. The first one is dialled. */
export async function PlusDeviceDial(phone: string | number) {
  const [, text, extension] = NUMBER.exec(plainDigits(`${phone}`)) ?? []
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
