/*
 * Gives the phone panel its card actions: holding a card's QR code before the camera, switching
 * NFC, and taking the card away at a chosen step.
 */
import { holdBeforeCamera } from '../phone/camera'
import { nfc } from '../phone/nfc'
import type { PhoneFeature } from '../phone/panel'
import { cardsAtHand } from './card_stock'

export default {
  scenes: {
    出示卡片二维码: {
      ...Object.fromEntries(cardsAtHand.map(({ label, qr }) => [label, () => holdBeforeCamera(qr, label)])),
      // Fetched when the action runs, so it follows the electronic card opened last.
      最近打开的电子会员卡: async () =>
        holdBeforeCamera(await (await fetch('/member-cards/last-shown')).text(), '电子会员卡'),
    },
    NFC: {
      关闭NFC: () => nfc.turn(false),
      打开NFC: () => nfc.turn(true),
      下次读卡号时移开卡片: () => nfc.pullAwayAt('read'),
      下次认证时移开卡片: () => nfc.pullAwayAt('authenticate'),
      下次写入时移开卡片: () => nfc.pullAwayAt('write'),
    },
  },
} satisfies PhoneFeature
