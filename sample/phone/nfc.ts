import type { Outside } from '../../src/runtime/browser/outside'
import type { ScanSheet } from '../../src/runtime/types'
import { escape, showSheet } from './sheet'

/** The one card that lies beside the phone; it keeps what is written to it. */
const CARD_ID = '04A7C21E5B6F80'
const CARD_DATA = 'sample:card'

let current: { close(): void; fail(reason: string): void } | undefined

/** Asks the user to hold the card to the phone, and reads or writes it then. */
function scan<Result>(hint: string, work: () => Result | Promise<Result>): Promise<Result> {
  current?.fail('已开始新的读卡')
  const sheet = showSheet(
    'nfc',
    `<div class="outside-panel">
      <h2>准备扫描</h2>
      <div class="nfc-scene"><i></i><i></i><i></i>
        <button class="nfc-card" aria-label="将会员卡靠近手机">
          <b>Vexa协会</b><small>会员卡</small><span>${CARD_ID.replace(/(.{4})/g, '$1 ')}</span>
        </button>
      </div>
      <p>${escape(hint)}</p><small>点击卡片，将它靠近手机</small>
      <button class="outside-plain" value="cancel">取消</button>
    </div>`,
  )
  return new Promise<Result>((resolve, reject) => {
    const end = () => {
      current = undefined
      sheet.close()
    }
    current = {
      close: end,
      fail(reason) {
        end()
        reject(new Error(reason))
      },
    }
    sheet.element.querySelector('[value=cancel]')!.addEventListener('click', () => current?.fail('已取消'))
    sheet.element.querySelector('.nfc-card')!.addEventListener('click', () => {
      sheet.element.classList.add('touching')
      setTimeout(() => {
        end()
        resolve(work())
      }, 700)
    })
  })
}

async function digest(text: string) {
  const bytes = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(text))
  return [...new Uint8Array(bytes)].map((byte) => byte.toString(16).padStart(2, '0')).join('')
}

export const nfc: Outside['nfc'] = {
  readCard: ({ hintText }: ScanSheet) => scan(hintText, () => CARD_ID),
  authenticate: ({ random, authType }, { hintText }) =>
    scan(hintText, async () => {
      const helper = authType === '2' ? await digest(`puf:${CARD_ID}`) : ''
      return [CARD_ID, helper, await digest(CARD_ID + helper + random)]
    }),
  write: (data, { hintText }) =>
    scan(hintText, () => {
      localStorage.setItem(CARD_DATA, data)
      return data
    }),
  readData: () => scan('请刷卡', () => localStorage.getItem(CARD_DATA) ?? ''),
  stop: () => current?.fail('已停止读卡'),
}
