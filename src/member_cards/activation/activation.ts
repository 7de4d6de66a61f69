import { GetFromData } from '@/core/from_data'
import { openPage } from '@/navigation/openers/common'
import { giveWayTo, type Notice } from '../reading/steps'

/** A lost card is replaced only by one of the same association. */
export const codes = {
  4328: (detail?: { name?: string } | null): Notice => ({
    text: `补卡失败，会员卡所属协会不一致<br>请使用【${detail?.name ?? '--'}】所发会员卡进行补卡`,
    button: '退出激活',
    leaves: true,
  }),
}

export const showSuccess = (CardSerialId: string | number) =>
  giveWayTo(({ answers }) =>
    openPage('member_card/card_activate_success', {
      CardSerialId,
      ActivateData: answers.activation,
      FromData: GetFromData(),
    }),
  )
