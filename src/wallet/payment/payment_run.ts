import { getQueryVariable } from '@/core/device'
import { endDoubt, isInDoubt, startDoubt } from '@/core/doubts'
import { GetFromData } from '@/core/from_data'
import type { FailHandler, HttpBody } from '@/core/exchange'
import * as Code from '@/core/result_codes'
import { get, post, reportFailure, type FailureOptions } from '@/core/server'
import { debugAlert } from '@/core/settings'
import { onSaveUserData } from '@/core/user_records'
import { openPage } from '@/navigation/openers/common'
import { VexaPlugin } from '@/navigation/plugin_vexa'
import { runtime, type PaymentAnswer } from '@/runtime'
import { agrees } from '@/widgets/dialogs/agrees'
import { promiseTimeout } from '@vueuse/core'
import { readOrderState } from './order_state'
import { showPaymentMask } from './payment_mask'
import {
  bankApps,
  orderStatePath,
  OrderPayStatus,
  PaymentChannelId,
  paymentPath,
  type OrderPayState,
  type PaymentInfo,
} from './payment_records'

export interface Endings {
  paid(state: OrderPayState): void
  /** The payer is missing, has failed or was cancelled. */
  failed?: FailHandler
  /** The order is closed, or still unpaid. */
  undecided?(): void
  /** Before any of them, and after a failure that only the user hears of. */
  ended?(): void
}

export const RESULT_UNKNOWN = '暂未查到支付结果，如已付款请勿重复支付'

const mayBePaid = (orderKey: string) =>
  [orderStatePath, paymentPath].some((path) => isInDoubt(path(orderKey)))
const agreesToGoOn = () => agrees(`${RESULT_UNKNOWN}。是否继续支付？`)

/** For an order that still waits: a payer may have taken the money already. */
const agreesToPay = async (orderKey: string) => !isInDoubt(orderStatePath(orderKey)) || agreesToGoOn()

/** For another in its place: the account may still pay the last one, too. */
export const agreesToPayAnother = async (last: string) => !mayBePaid(last) || agreesToGoOn()

export const NOT_INSTALLED = -10000
export const CANCELLED = -2
const POLL_TIME = 10000

const services: Record<number, string | undefined> = {
  [PaymentChannelId.wechat]: 'wxpay',
  [PaymentChannelId.alipay]: 'alipay',
}

export async function isHavePaymentChannel(id: string) {
  const channels = await runtime.payment?.channels().catch(() => debugAlert('初始化支付服务失败'))
  return (channels ?? []).some((channel) => channel.id === id && channel.serviceReady)
}

/** The app that pays for a channel, as the phone's payment service and the user know it. */
function appOf(channel: number): [id: string, name: string] | undefined {
  const { wechat, wechatProgram, alipay, alipayAddress } = PaymentChannelId
  if (channel === wechat || channel === wechatProgram) return ['wxpay', '微信']
  if (channel === alipay || channel === alipayAddress) return ['alipay', '支付宝']
  const bank = bankApps[channel]
  return bank && [`${channel}`, `${bank.text}App`]
}

/** What the user reads when the app that would pay is missing: before anything is taken from his account. */
export async function missingPayer(channel: number) {
  const app = appOf(channel)
  return app && !(await isHavePaymentChannel(app[0])) ? `您未安装${app[1]}` : undefined
}

/**
 * One try at paying an order: the request, the payer, and the order's status, which alone says that it is paid.
 * It ends once; a payment is still reported that turns up after an ending which has left it open.
 */
export class PaymentRun {
  private isEnded = false
  private isOver = false
  private isPolling = false
  private isCovering = false
  /** Runs while the status is worth reading again. */
  private pollLimit?: ReturnType<typeof setTimeout>
  private hideMask?: () => void
  /** The user can say that he has paid until the outcome is known. */
  private closeQuestion?: () => void
  /** Another try at the same order may be paid although this one isn't. */
  private doubt = `${Date.now()}`
  private undo: (() => void)[] = []

  constructor(
    private orderKey: string,
    private endings: Endings,
  ) {}

  get isMasked() {
    return Boolean(this.hideMask)
  }

  /** Minutes in another app must not restart this one. */
  cover() {
    const wasBusy = runtime.window.busy
    runtime.window.busy = true
    this.undo.push(() => (runtime.window.busy = wasBusy))
    this.isCovering = true
    this.showMask()
  }

  private startDoubt = () => startDoubt(orderStatePath(this.orderKey), this.doubt)
  private endDoubt = () => endDoubt(orderStatePath(this.orderKey), this.doubt)

  private showMask() {
    this.hideMask ??= showPaymentMask(() => (this.hideMask = undefined))
  }

  /** After a lost answer: gives the order's status, and reports it if it is paid. Nothing while the server can't tell. */
  async readUp(silent = true) {
    const state = await readOrderState(this.orderKey, { waiting: !this.isMasked, silent })
    if (this.isOver) return undefined
    if (state?.status === OrderPayStatus.paid) this.succeed(state)
    return state?.status
  }

  /** Whether the order is still to be paid: a payer may have the money already, or an answer was lost. Reports a paid one. */
  async isDue() {
    if (!mayBePaid(this.orderKey)) return true
    const status = await this.readUp(false)
    if (status === undefined || status === OrderPayStatus.paid) return false
    return status !== OrderPayStatus.waiting || agreesToPay(this.orderKey)
  }

  /** Ends the run when the app is missing that would pay. */
  async hasPayer(channel: number) {
    const message = await missingPayer(channel)
    if (!message) return !this.isOver
    this.fail('sdk', { code: NOT_INSTALLED, message })
    runtime.dialogs.toast(message)
    return false
  }

  /** Gives nothing when the run has ended over it. */
  async request(channel: number, body: HttpBody, refusals: FailureOptions) {
    if (!(await this.hasPayer(channel))) return
    const reply = await post<PaymentInfo | null>(paymentPath(this.orderKey), body, {
      expect: (info) => channel === PaymentChannelId.account || info.result,
      waiting: this.isMasked ? false : undefined,
      reportsLater: true,
    })
    if (!reply.ok) {
      // Another phone may have paid it.
      if (reply.kind === 'refused' && (await this.readUp()) === OrderPayStatus.paid) return
      reportFailure(reply, { changes: true, ...refusals })
      if (reply.code && reply.code !== Code.cardRefused)
        debugAlert(`支付失败 param ${reply.code} ${reply.text}`)
      return void this.end()
    }
    return this.isOver ? undefined : (reply.data ?? {})
  }

  /** A card is only charged on its own page. */
  async handOff(channel: number, info: PaymentInfo) {
    if (channel === PaymentChannelId.bankCard) return this.payByCard(info)
    // The app may end while the user is at the payer.
    this.startDoubt()
    const service = services[channel]
    if (service) {
      await runtime.payment!.request(service, info.result).then(
        () => this.poll(),
        (answer: PaymentAnswer) => this.fail(service, answer),
      )
    } else if (bankApps[channel]) this.payInBankApp(info.result)
    else if (channel === PaymentChannelId.alipayAddress) await this.payAtAddress(info.result.jump_url)
    else if (channel === PaymentChannelId.wechatProgram) {
      void this.askLater()
      if (!(await VexaPlugin.OpenWXAppletPayment(info.result.jump_url))) this.giveUp()
    } else this.giveUp('暂不支持该支付方式')
  }

  private payInBankApp(parameters: object) {
    void this.askLater()
    VexaPlugin.OpenFuiouPayment(parameters, (status, answer) => {
      if (status === 'success') return void this.poll()
      if (Number(answer.code) === NOT_INSTALLED && answer.message) runtime.dialogs.toast(answer.message)
      this.fail('fuiou', answer)
    })
  }

  private async payAtAddress(jumpUrl = '') {
    void this.askLater()
    try {
      const address = getQueryVariable(jumpUrl, 'qrcode')
      if (!address) throw new Error('No address')
      await runtime.device.openApp(address.includes(':') ? address : decodeURIComponent(address))
    } catch (error) {
      debugAlert(`无法打开支付地址 ${error}`)
      this.giveUp('无法打开支付宝，请选择其他支付方式')
    }
  }

  private payByCard({ unique_key, result }: PaymentInfo) {
    const FromData = GetFromData('PaymentChannel')
    const page = openPage('wallet/bank_card_payment', {
      unique_key,
      OrderKey: this.orderKey,
      PayOrderData: result,
      FromData,
    })
    this.undo.push(
      runtime.on('BankPaymentSuccess', () => void this.poll()),
      runtime.on('WindowOnTop', () => {
        if (!page.closed || this.isPolling) return
        // The bank may have taken a code whose answer was lost.
        if (isInDoubt(orderStatePath(this.orderKey))) return void this.poll()
        this.end(this.endings.undecided)
        runtime.dialogs.toast('银行卡支付未完成')
      }),
    )
  }

  /** For payers that may never report back. */
  private async askLater() {
    const over = new Promise<void>((resolve) => (this.closeQuestion = resolve))
    await promiseTimeout(3000)
    if (this.isEnded) return
    await runtime.dialogs.confirm('是否已完成支付？', undefined, undefined, over)
    await this.poll()
  }

  /** Reads the status until it is paid, for ten seconds. What is under way then is still heard. */
  async poll() {
    if (this.isOver) return
    this.endPoll()
    this.pollLimit = setTimeout(() => this.leaveOpen(), POLL_TIME)
    if (this.isPolling) return
    this.startDoubt()
    this.isPolling = true
    // The payer may have taken longer than the mask lasts.
    if (this.isCovering && !this.isEnded) this.showMask()
    try {
      while (await this.readStatus()) await promiseTimeout(500)
    } finally {
      this.isPolling = false
    }
  }

  private endPoll() {
    clearTimeout(this.pollLimit)
    this.pollLimit = undefined
  }

  /** Gives true while it is worth reading again. */
  private async readStatus() {
    if (this.isOver) return
    const path = orderStatePath(this.orderKey)
    const reply = await get<OrderPayState>(path, { expect: 'record', waiting: false, reportsLater: true })
    if (this.isOver) return
    if (!reply.ok) {
      if (reply.kind !== 'refused') return this.leaveOpen()
      reportFailure(reply)
      return this.end(undefined, false)
    }

    const status = Number(reply.data.status)
    if (status === OrderPayStatus.paid) return this.succeed(reply.data)
    const isClosed = status === OrderPayStatus.cancelled || status === OrderPayStatus.timedOut
    return (!isClosed && this.pollLimit !== undefined) || this.leaveOpen()
  }

  private leaveOpen() {
    if (this.pollLimit) runtime.dialogs.toast(RESULT_UNKNOWN)
    this.end(this.endings.undecided, false)
  }

  succeed(state: OrderPayState) {
    this.end()
    // What reads the account next may get no answer.
    if (state.left_amount != null) onSaveUserData({ left_amount: Number(state.left_amount) })
    this.endings.paid(state)
  }

  private fail(kind: string, { code, message }: PaymentAnswer) {
    debugAlert(`支付失败 ${kind} ${code} ${message ?? ''}`)
    const isUnpaid = code === CANCELLED || code === NOT_INSTALLED
    if (isUnpaid) this.endDoubt()
    this.end(() => this.endings.failed?.(code, message), isUnpaid)
  }

  private giveUp(reason?: string) {
    if (reason) runtime.dialogs.toast(reason)
    this.endDoubt()
    this.end()
  }

  /** Nothing more is heard of what `isOver`. */
  end(report?: () => unknown, isOver = true) {
    this.endPoll()
    this.isOver ||= isOver
    if (isOver) this.closeQuestion?.()
    if (this.isEnded) return
    this.isEnded = true
    this.hideMask?.()
    for (const undo of this.undo.splice(0)) undo()
    this.endings.ended?.()
    report?.()
  }
}
