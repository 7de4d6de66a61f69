import { CloseCommonWaitingTimer, ShowCommonWaitingTimer } from '@/core/network'
import { isAndroidSystem, isIosSystem } from '@/core/page'
import { getHttpErrorText, type HttpBody } from '@/core/exchange'
import { post, type DataForm } from '@/core/server'
import { DEBUG } from '@/core/settings'
import { VexaPlugin, type CardAuthData } from '@/navigation/plugin_vexa'
import { runtime, type CardChallenge } from '@/runtime'
import { confirm } from '@/widgets/dialogs/confirm'

/** What one reading of a card has learnt so far. */
export interface Reading {
  /** The chip's id, or the scanned text. */
  card_id: string
  proof?: CardAuthData
  /** The server's answers, by the names that their steps gave them. */
  answers: Record<string, any>
  /** Set once the user is asked whether this is the card's association. */
  consent?: { name: string; give(): void }
}

/** Ends a reading. After its button the page reads again, unless it `leaves`. */
export interface Notice {
  /** Empty: the page reads again without a word. */
  text: string
  button?: string
  leaves?: boolean
  /** The user may have cancelled the reader, and gets a way out beside the button. */
  offersBack?: boolean
}

type Outcome = Notice | 'done' | void

/** 'done' leaves out the steps after it. */
export type Step = (reading: Reading) => Outcome | Promise<Outcome>

type Completion<Data> = (status: 'success' | 'fail', data: Data | string) => void

/** Gives nothing when the plugin's operation has failed. */
const askCard = <Data>(start: (completeCallback: Completion<Data>) => void) =>
  new Promise<Data | undefined>((resolve) =>
    start((status, data) => resolve(status === 'success' ? ((data ?? '') as Data) : undefined)),
  )

export const showWaiting =
  (text?: string): Step =>
  () =>
    void ShowCommonWaitingTimer(text)

/** iOS has its scan sheet in place of the two texts. */
export const readCardId =
  (androidToast: string, androidWaiting?: string): Step =>
  async (reading) => {
    if (isAndroidSystem()) runtime.dialogs.toast(androidToast)
    const id = await askCard<string>((completeCallback) => VexaPlugin.GetCardTagUID({ completeCallback }))
    if (!id) return { text: '读取卡片失败，请将卡片重新靠近手机', offersBack: true }
    reading.card_id = id
    if (isAndroidSystem() && androidWaiting) ShowCommonWaitingTimer(androidWaiting)
  }

export interface Question {
  /** By default the card id alone. */
  body?(reading: Reading): HttpBody
  expect?: DataForm
  /** The result codes with a notice of their own. */
  codes?: Record<number, (detail: any) => Notice>
  /** It does more than to check the card. */
  changes?: boolean
}

/** Posts to the path, and keeps the answer under the name. */
export const ask =
  (name: string, path: string, { body, expect = 'record', codes, changes }: Question = {}): Step =>
  async (reading) => {
    const fields = body?.(reading) ?? { card_id: reading.card_id }
    const reply = await post<unknown>(path, fields, {
      expect: expect as DataForm<unknown>,
      silent: true,
      changes,
    })
    if (reply.ok) return void (reading.answers[name] = reply.data)
    const { code, detail, text } = reply
    if (code === undefined) return { text }
    if (DEBUG) runtime.dialogs.toast(text)
    return codes?.[code]?.(detail) ?? { text: getHttpErrorText(code) ?? String(code) }
  }

export const askChallenge = (path: string) => ask('challenge', path, { expect: ['random'] })

/** The card answers the challenge that the server has given. */
export const answerChallenge =
  (hintText?: string, failure = '获取会员卡认证信息失败，请将卡片重新靠近手机'): Step =>
  async (reading) => {
    const { random, authType }: CardChallenge = reading.answers.challenge
    reading.proof = await askCard<CardAuthData>((completeCallback) =>
      VexaPlugin.GetCardAuthData({ random, authType, hintText, completeCallback }),
    )
    if (!reading.proof) return { text: failure }
  }

export const proofFields = ({ card_id, proof }: Reading) => ({
  card_id,
  code: proof!.code,
  puf_token: proof!.token,
  helper: proof!.helper,
})

/** Shows the association that the named answer holds, until the user agrees to it. */
export const confirmAssociation =
  (answer: string): Step =>
  (reading) => {
    CloseCommonWaitingTimer()
    return new Promise<void>((give) => {
      reading.consent = { name: reading.answers[answer].name || '--', give: () => give() }
    })
  }

/** Writes the named answer's code to the card. The server has done its part, so the steps go on in any case. */
export const writeCode =
  (answer: string): Step =>
  async ({ answers }) => {
    const data = answers[answer].code
    const write = () =>
      askCard<string>((completeCallback) => VexaPlugin.WriteDataToNfc({ data, completeCallback }))
    while ((await write()) === undefined) {
      CloseCommonWaitingTimer()
      if (isIosSystem()) VexaPlugin.CloseNfcAdapter()
      const choice = await confirm({
        ConfirmTipText: '会员卡写入失败，请将卡片重新靠近手机',
        buttons: ['跳过', '重新写入'],
        ShowClose: false,
      })
      if (choice !== 1) return
      ShowCommonWaitingTimer()
    }
  }

/** Opens the next page, which takes this one's place. */
export const giveWayTo =
  (open: (reading: Reading) => unknown): Step =>
  (reading) => {
    open(reading)
    setTimeout(() => runtime.window.close('none'), 1500)
  }
