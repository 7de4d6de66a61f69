import { consoleLog } from '@/core/device'
import { debugAlert } from '@/core/settings'
import { runtime, type NdefRecord, type NfcTag } from '@/runtime'

const { plugin, dialogs, tags } = runtime

const TECHNOLOGIES = [
  'IsoDep',
  'NfcA',
  'NfcB',
  'NfcF',
  'NfcV',
  'NdefFormatable',
  'MifareClassic',
  'MifareUltralight',
]

const bytesToHexString = (bytes: Uint8Array) =>
  Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0').toUpperCase()).join('')

const reverseTwo = (hex: string) => (hex.match(/../g) ?? []).reverse().join('')

/** In decimal, as text: seven bytes are more than a number holds exactly. */
const cardNumberOf = ({ id }: NfcTag) => BigInt(`0x${reverseTwo(bytesToHexString(id))}`).toString()

const textsOf = ({ messages }: NfcTag) =>
  messages
    .flat()
    .filter(({ payload }) => payload.length)
    .map(({ payload }) => new TextDecoder().decode(payload))

/** Of a record without id: flags, the type's length, the payload's length in one byte or four, then both. */
const sizeOf = ({ type, payload }: NdefRecord) =>
  2 + (payload.length < 256 ? 1 : 4) + type.length + payload.length

/** Reads a plain tag's number and texts, and writes a text. The card authentication belongs to `VexaPlugin`. */
export class VexaAndroidNFC {
  readyRead = false
  readyWriteData = false
  private isSetUp = false
  private stopListening?: () => void
  private readCallback?: (cardNumber: string, texts: string[]) => void
  private writeCallback?: () => void

  constructor() {
    this.onListenNFCStatus()
  }

  readNFCData(callback: (cardNumber: string, texts: string[]) => void) {
    this.readyRead = true
    this.readCallback = callback
    // The last reading has turned it off.
    if (this.isSetUp) this.route(true)
    dialogs.toast('请将会员卡贴近手机！')
  }

  /** Writes to the tag that came last. */
  writeNFCData(data: string, callback: () => void) {
    this.readyWriteData = true
    this.writeCallback = callback
    return this.__write(data).catch(({ message }: Error) => debugAlert(`写入失败:${message}`))
  }

  private onListenNFCStatus() {
    if (!plugin.isSupportNfc()) return dialogs.toast('设备不支持NFC！')
    if (!plugin.isNfcEnabled()) return dialogs.toast('请在系统设置中先启用NFC功能！')
    this.isSetUp = true
    this.route(true)
    runtime.on('pause', () => this.route(false))
    runtime.on('resume', () => this.route(true))
    runtime.onClose(() => this.route(false))
  }

  private route(on: boolean) {
    this.stopListening?.()
    this.stopListening = undefined
    try {
      if (on)
        this.stopListening = tags.listen(TECHNOLOGIES, () => setTimeout(() => this.handle_nfc_data1(), 300))
    } catch (error) {
      consoleLog((error as Error).message)
    }
  }

  private handle_nfc_data1() {
    const tag = tags.current()
    if (!tag) return
    // Before the callback, which may ask for the next tag.
    this.readyRead = false
    this.route(false)
    this.__read(tag)
  }

  private __read(tag: NfcTag) {
    dialogs.toast('请勿移开会员卡')
    try {
      this.readCallback?.(cardNumberOf(tag), textsOf(tag))
    } catch {
      dialogs.toast('读取失败')
    }
  }

  private async __write(data: string) {
    const tag = tags.current()
    if (!tag) throw new Error('没有卡片')
    const record = { tnf: 2, type: 'text/plain', id: '', payload: new TextEncoder().encode(data) }
    if (tag.ndef) {
      if (!tag.ndef.writable) return dialogs.toast('此卡不允许写入')
      if (tag.ndef.maxSize < sizeOf(record)) return dialogs.toast('文件大小超出容量')
      await tag.ndef.write([record])
    } else if (tag.format) {
      try {
        await tag.format([record])
      } catch {
        return dialogs.toast('格式化tag失败.')
      }
    } else return dialogs.toast('Tag不支持NDEF')
    this.onWriteSuccess()
  }

  private onWriteSuccess() {
    this.writeCallback?.()
  }
}
