import type { Phone } from '../../src/runtime/browser/phone'
import { nfc } from './nfc'
import { payment } from './payment'
import { permission } from './permission'
import { push } from './push'
import { showScenes } from './scenes'

// Runs in the host page, after the phone's own script.
const { phone } = window as unknown as { phone: Phone }
phone.outside = { nfc, payment, permission, push }
void showScenes(phone)
