/*
 * Plugs the played services into the phone, merges in what the feature modules bring, and then
 * opens the panel.
 */
import type { Phone } from '../../src/runtime/browser/phone'
import { camera } from './camera'
import { nfc } from './nfc'
import { showPanel, type PhoneFeature } from './panel'
import { payment } from './payment'
import { permission } from './permission'
import { push } from './push'

// Runs in the host page, after the phone's own script.
const { phone } = window as unknown as { phone: Phone }
phone.outside = { camera, nfc, payment, permission, push }

const features = Object.values(
  import.meta.glob<PhoneFeature>('../**/*.phone.ts', { eager: true, import: 'default' }),
)
// Later features win over earlier ones and over the services set above. A feature without
// `outside` yields undefined, which Object.assign skips.
Object.assign(phone.outside, ...features.map(({ outside }) => outside))
void showPanel(phone, features)
