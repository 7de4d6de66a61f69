import { debugAlert } from '@/core/settings'
import { runtime } from '@/runtime'

const { plugin, dialogs } = runtime
const sheet = { hintText: '请将会员卡贴近手机！', isConinueScan: false }

/** The tag id with its bytes in reverse order. */
export const reverseTwo = (hex: string) => (hex.match(/../g) ?? []).reverse().join('')

/** In decimal; seven bytes are more than a number holds exactly. */
export const cardNumberOf = (tagId: string) => BigInt(`0x${reverseTwo(tagId)}`).toString()

/** Reads a plain tag's number and text, and writes its text. The card authentication belongs to `VexaPlugin`. */
export class VexaAndroidNFC {
  readyRead = false
  readyWriteData = false
  private readonly isListening = this.onListenNFCStatus()

  onListenNFCStatus() {
    if (!plugin.isSupportNfc()) dialogs.toast('设备不支持NFC！')
    else if (!plugin.isNfcEnabled()) dialogs.toast('请在系统设置中先启用NFC功能！')
    else return true
    return false
  }

  async readNFCData(callback: (cardNumber: string, texts: string[]) => void) {
    if (!this.isListening) return
    this.readyRead = true
    dialogs.toast(sheet.hintText)
    const tag = await this.__read().catch(() => dialogs.toast('读取失败'))
    this.readyRead = false
    if (tag) callback(tag.number, tag.texts)
  }

  async writeNFCData(data: string, callback: () => void) {
    if (!this.isListening) return
    this.readyWriteData = true
    await plugin.writeDataToNfc(data, sheet).then(
      () => callback(),
      ({ message }: Error) => {
        // The reader words the reason: a locked card, too little room, no text records.
        dialogs.toast(message)
        debugAlert(`写入失败:${message}`)
      },
    )
    this.readyWriteData = false
  }

  private async __read() {
    const number = cardNumberOf(await plugin.getCardTagUID(sheet))
    dialogs.toast('请勿移开会员卡')
    return { number, texts: [await plugin.readCardNfcData()].filter(Boolean) }
  }
}
