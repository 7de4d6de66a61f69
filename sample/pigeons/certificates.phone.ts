/*
 * Offers scenes in the panel beside the phone: holding a ring's certificate before the camera, or
 * saving its pictures.
 */
import { drawCode, holdBeforeCamera, savePicture } from '../phone/camera'
import type { PhoneFeature } from '../phone/panel'
import { pigeons } from '../world'
import { certificateBack, checkCodeOf, freeRings, qrTextOf } from './certificates'

const hold = (ring: string) => holdBeforeCamera(qrTextOf(ring), ring)
/**
 * A label and its action, as Object.fromEntries expects them. The label shows the check code so
 * that it can be typed in.
 */
const offer = (ring: string, note = '') => [`${ring} 校验码${checkCodeOf(ring)}${note}`, () => hold(ring)]

export default {
  scenes: {
    '足环证（点击放到镜头前）': {
      ...Object.fromEntries([
        ...freeRings.map((ring) => offer(ring)),
        offer(pigeons[0]!.ring, '（已被注册）'),
      ]),
      // Holds up five rings in turn, 2026-01-0880101 to 2026-01-0880105, and returns the last
      // result.
      一叠五张足环证: () => [1, 2, 3, 4, 5].map((serial) => hold(`2026-01-088010${serial}`)).at(-1),
      一张伪造的足环证: () => holdBeforeCamera('https://ring.vexa.example/c?MjAyNi0wMQ', '2026-01-0880001'),
      保存足环证二维码图片: () =>
        savePicture('足环证二维码.jpg', 600, 600, (context) => {
          context.translate(300, 300)
          drawCode(context, qrTextOf(freeRings[0]!), 520)
        }),
      async 保存足环证背面照片() {
        const back = Object.assign(new Image(), {
          src: `data:image/svg+xml,${encodeURIComponent(certificateBack)}`,
        })
        // The picture's width and height can be relied on only once it is loaded.
        await back.decode()
        return savePicture('足环证背面.jpg', back.width, back.height, (context) =>
          context.drawImage(back, 0, 0),
        )
      },
    },
  },
} satisfies PhoneFeature
