import type { Outside } from '../../src/runtime/browser/outside'
import { nfc } from './nfc'
import { notification } from './notification'
import { payment } from './payment'
import { permission } from './permission'

// Runs in the host page, after the phone's own script.
const { phone } = window as unknown as { phone: { outside: Outside } }
phone.outside = { nfc, payment, notification, permission }
