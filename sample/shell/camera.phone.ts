/*
 * Offers scenes that switch between the real and the simulated camera or hold an unrelated QR code
 * before it.
 */
import { holdBeforeCamera, useRealCamera } from '../phone/camera'
import type { PhoneFeature } from '../phone/panel'

export default {
  scenes: {
    摄像头: {
      使用真实摄像头: () => useRealCamera(true),
      使用模拟摄像头: () => useRealCamera(false),
      出示一个无关的二维码: () => holdBeforeCamera('https://example.com/', '无关的二维码'),
    },
  },
} satisfies PhoneFeature
