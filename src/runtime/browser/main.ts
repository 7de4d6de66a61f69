import '../built_ins'
import { Phone } from './phone'
import './phone.css'

declare global {
  var phone: Phone
}

// The address can name a page to start with, "#account_login"; the app itself starts with its entry page.
const settings = JSON.parse(document.getElementById('settings')!.textContent)
globalThis.phone = new Phone(document.getElementById('phone')!, settings)
void phone.start(location.hash.slice(1) || 'index')
