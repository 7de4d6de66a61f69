/*
 * Plays an NFC reader whose cards are picked by tapping them in a sheet. Reading, authenticating
 * and writing are steps of one exchange and share the chosen card and whether it still lies on the
 * phone. What a card stores is kept in localStorage under its label, whether it is written through
 * the reader or through a discovered tag. A step can be armed beforehand to fail as if the card
 * had been pulled away.
 */
import encodeQR from 'qr'
import type { Outside } from '../../src/runtime/browser/outside'
import type { NfcTag } from '../../src/runtime/types'
import { cardNamed, cardsAtHand, proofTexts, type PhysicalCard } from '../member_cards/card_stock'
import { escape, showSheet } from './sheet'

type Operation = 'read' | 'authenticate' | 'write'

/** The card of the exchange under way. On Android it lies on the phone between the steps; iOS asks for it at each. */
let chosen: PhysicalCard | undefined
let isLying = false
let pulledAt: Operation | undefined
let closeSheet: (() => void) | undefined
let isOn = true
const listeners = new Set<(tag: NfcTag) => void>()

const memoryOf = ({ label }: PhysicalCard) => `sample:card:${label}`

const drawCard = ({ label, kind, no, qr }: PhysicalCard) =>
  `<button class="nfc-card" value="${label}" aria-label="${label}">
    <b>${label}</b>${encodeQR(qr, 'svg')}<span>${kind === 'referee' ? '' : 'VEXA-'}NO.${no}</span>
  </button>`

function askForCard(hint: string, cards: PhysicalCard[]) {
  closeSheet?.()
  const sheet = showSheet(
    'nfc',
    `<div class="outside-panel">
      <h2>准备扫描</h2>
      <div class="nfc-scene">${cards.map(drawCard).join('')}</div>
      <p>${escape(hint)}</p><small>${cards.length > 1 ? '左右滑动选卡，' : ''}点击卡片，将它靠近手机</small>
      <button class="outside-plain" value="cancel">取消</button>
    </div>`,
  )
  closeSheet = sheet.close
  return new Promise<PhysicalCard>((resolve, reject) => {
    sheet.element.addEventListener('click', ({ target }) => {
      const button = (target as Element).closest('button')
      if (!button) return
      sheet.close()
      // The cancel button's value matches no card label, so it ends in the rejection below.
      const card = cards.find(({ label }) => label === button.value)
      if (card) resolve(card)
      else reject(new Error('已取消'))
    })
  })
}

async function touch(hint: string, operation?: Operation) {
  // A read begins a new exchange, so the card of the previous one is forgotten and the whole stock
  // is offered again.
  if (operation === 'read') chosen = undefined
  // A lying card answers without a sheet. One that is chosen but no longer lying is asked for
  // alone, so an exchange can't continue with a different card.
  const card = chosen && isLying ? chosen : await askForCard(hint, chosen ? [chosen] : cardsAtHand)
  chosen = card
  isLying = !navigator.userAgent.includes('iPhone')
  // The armed step fails once: the mark is cleared before the throw, and the card stays chosen, so
  // a retry of a later step asks for the same one.
  if (!operation || operation !== pulledAt) return card
  pulledAt = undefined
  isLying = false
  throw new Error('卡片已移开')
}

async function digest(text: string) {
  // Empty text stays empty instead of becoming the digest of zero bytes.
  if (!text) return ''
  const bytes = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(text))
  return [...new Uint8Array(bytes)].map((byte) => byte.toString(16).padStart(2, '0')).join('')
}

/**
 * The uid is read as hex, two digits a byte: `04a1` gives 4 and 161. A card with nothing stored
 * carries no messages at all.
 */
function tagOf(card: PhysicalCard): NfcTag {
  const text = localStorage.getItem(memoryOf(card))
  return {
    id: Uint8Array.from(card.uid.match(/../g)!, (byte) => parseInt(byte, 16)),
    messages: text ? [[{ tnf: 2, type: 'text/plain', id: '', payload: new TextEncoder().encode(text) }]] : [],
    ndef: {
      writable: card.kind !== 'referee',
      maxSize: 137,
      write: async ([record]) =>
        localStorage.setItem(memoryOf(card), new TextDecoder().decode(record?.payload)),
    },
  }
}

export const nfc = {
  isOn: () => isOn,
  turn(on: boolean) {
    isOn = on
  },
  listen(technologies, discovered) {
    // Listeners for other technologies are not kept, yet they too get a function to unsubscribe,
    // which then does nothing.
    if (technologies.includes('IsoDep')) listeners.add(discovered)
    return () => void listeners.delete(discovered)
  },
  /** Holds a card to the phone while no scan sheet asks for one. */
  hold(label: string) {
    if (isOn) for (const discovered of listeners) discovered(tagOf(cardNamed(label)))
  },
  readCard: async ({ hintText }) => (await touch(hintText, 'read')).uid,
  async authenticate(challenge, { hintText }) {
    const texts = proofTexts(await touch(hintText, 'authenticate'), challenge)
    return (await Promise.all(texts.map(digest))) as [string, string, string]
  },
  async write(data, { hintText }) {
    localStorage.setItem(memoryOf(await touch(hintText, 'write')), data)
    return data
  },
  readData: async () => localStorage.getItem(memoryOf(await touch('请刷卡'))) ?? '',
  /** A closed reader answers nothing more. */
  stop() {
    closeSheet?.()
    // The chosen card is kept, so a following step that isn't a read offers that card only.
    isLying = false
  },
  pullAwayAt(operation: Operation) {
    pulledAt = operation
  },
} satisfies Outside['nfc'] & Record<string, unknown>
