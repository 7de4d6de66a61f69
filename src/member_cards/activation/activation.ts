import { GetFromData } from '@/core/from_data'
import * as Code from '@/core/result_codes'
import { get } from '@/core/server'
import { openPage } from '@/navigation/openers/common'
import type { ActivateData, CardDetail, CardList } from '../cards/member_card'
import { ask, giveWayTo, type Notice, type Question, type Step } from '../reading/steps'

/** A lost card is replaced only by one of the same association. */
const codes = {
  [Code.cardOfOtherAssociation]: (detail?: { name?: string } | null): Notice => ({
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

async function findActivation(CardSerialId: string | number): Promise<ActivateData | undefined> {
  const list = await get<CardList>('membercard-list.html', { expect: 'record', silent: true })
  const card = list.ok && list.data.card?.find(({ id }) => `${id}` === `${CardSerialId}`)
  if (!card || Number(card.status) !== 3 || !card.b_activate) return
  const path = `membercard-card-detail-${CardSerialId}.html`
  const detail = await get<CardDetail>(path, { expect: ['no'], silent: true })
  return detail.ok ? { card_no: detail.data.no, number: detail.data.number } : undefined
}

/**
 * `ask` for the steps of an activation. An earlier one may have got through although its answer was lost: whatever the
 * server refuses then, the user reads of the success.
 */
export const askUnlessActivated =
  (CardSerialId: string | number) =>
  (name: string, path: string, question?: Question): Step =>
  async (reading) => {
    const notice = await ask(name, path, { ...question, codes })(reading)
    const activation = notice && (await findActivation(CardSerialId))
    if (!activation) return notice
    reading.answers.activation = activation
    await showSuccess(CardSerialId)(reading)
    return 'done'
  }
