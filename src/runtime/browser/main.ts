import '../built_ins'
import { Phone } from './phone'
import './phone.css'

declare global {
  var phone: Phone
}

// The address can name a page to start with, "#account_login"; the app itself starts with its entry page.
const settings = JSON.parse(document.getElementById('settings')!.textContent)
globalThis.phone = new Phone(document.getElementById('phone')!, settings)
// A site that frames the app could lay its own buttons over a purchase.
if (window === top) void phone.start(location.hash.slice(1) || 'index')
