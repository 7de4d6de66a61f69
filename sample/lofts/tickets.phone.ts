/*
 * Offers the phone panel entry tickets to hold before the camera, one for each of the first three
 * people, and a ticket picture to save.
 */
import { drawCode, holdBeforeCamera, savePicture } from '../phone/camera'
import type { PhoneFeature } from '../phone/panel'
import { people } from '../world'
import { FRESH_TICKETS, ticketKey, ticketText } from './ticket_codes'

export default {
  scenes: {
    '参赛券（点击放到镜头前）': {
      ...Object.fromEntries(
        people
          .slice(0, 3)
          .map(({ name }, index) => [
            `${name}的参赛券`,
            () => holdBeforeCamera(ticketText(ticketKey(index + 1)), `${name}的参赛券`),
          ]),
      ),
      // Lacks the prefix and digits that `ticketKey` produces, so it equals no numbered ticket.
      一张伪造的参赛券: () => holdBeforeCamera(ticketText('forged'), '参赛券'),
      保存参赛券二维码图片: () =>
        savePicture('参赛券二维码.jpg', 600, 600, (context) => {
          context.translate(300, 300)
          // Uses the last fresh ticket, csq00006, which none of the tickets above shows.
          drawCode(context, ticketText(ticketKey(FRESH_TICKETS)), 520)
        }),
    },
  },
} satisfies PhoneFeature
