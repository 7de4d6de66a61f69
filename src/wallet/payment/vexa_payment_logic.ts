import { isInDoubt } from '@/core/doubts'
import { GetFromData } from '@/core/from_data'
import { CloseCommonWaitingTimer, ShowCommonWaitingTimer } from '@/core/network'
import { moneyText, toCents } from '@/core/money'
import { encodeForm, tellOfChange, type FailHandler, type FormFields, type HttpBody } from '@/core/exchange'
import * as Code from '@/core/result_codes'
import { post } from '@/core/server'
import { getLoginState, merge } from '@/core/user_records'
import { runtime } from '@/runtime'
import { confirm } from '@/widgets/dialogs/confirm'
import { halfScreen } from '@/widgets/dialogs/half_screen'
import { promiseTimeout, useDebounceFn } from '@vueuse/core'
import { ref, watch } from 'vue'
import { showCardFailure } from '../banks/card_failure'
import { costsMoney } from './channel_choice'
import { orderFor } from './last_orders'
import {
  orderChannelPath,
  OrderPayStatus,
  orderStatePath,
  PaymentChannelId,
  paymentPath,
  type ChannelSelection,
  type OrderChannelInfo,
  type OrderPayState,
  type PaymentInfo,
  type PayResultData,
} from './payment_records'
import { CANCELLED, PaymentRun } from './payment_run'

/** A callback that a later payment leaves out is still that of the earlier one. */
export interface PaymentOptions {
  /** The `unique_key` of an order that the server already has. */
  orderKey: string
  /** Further fields of the payment request; the verification sheet's request doesn't carry them. */
  bodyData?: FormFields
  /** Once, and only after the server has said so. */
  paySuccess?(result: PayResultData): void
  /** The server has refused the request (false shows the code's text), or the payer has failed or was cancelled. */
  payFail?: FailHandler
  /** Neither: the order is closed, or still unpaid. */
  payComplete?(): void
}

const channelSheet = halfScreen('wallet/payment_channel_list', 'ShowPaymentChannelView')
const verifySheet = halfScreen('wallet/payment_password_verify', 'ShowPaymentPasswordVerify')

interface PlacedOrder {
  unique_key: string
}
type Placed = { ok: true; data: PlacedOrder } | { ok: false }

/** The engines of a page share its sheets, which speak to the one that was started last. */
let active: VexaPaymentLogic | undefined

/** Pays an order: `payment.startPayment({ orderKey, paySuccess })`. Whoever leaves it unpaid fires `OrderPaymentCancel`. */
export class VexaPaymentLogic {
  /** From the start to any end, the closing of the sheet included. */
  readonly underWay = ref(false)
  private options: PaymentOptions = { orderKey: '' }
  private tel?: string
  private orderPaymentInfo: PaymentInfo = {}
  /** The selection that waits for its code or password. */
  private passwordPayData?: ChannelSelection
  private run?: PaymentRun
  /** The order may be paid, also in part, or have run out: its page learns so once no success page opens over it. */
  private tellOfChange = useDebounceFn(() => tellOfChange(), 300)

  constructor() {
    runtime.on('ChannelSelectComplete', (selection) => {
      // A top-up that was begun on the channel sheet ends with the same event, without a selection.
      if (active === this && selection?.orderKey === this.options.orderKey)
        this.onChannelSelectComplete(selection)
    })
    runtime.on('PasswordVerifySuccess', (answer) => active === this && this.onPasswordVerifySuccess(answer))
    runtime.on('CancelPasswordVerify', () => active === this && this.onCancelPasswordVerify())
    runtime.on('OrderPaymentCancel', () => (this.underWay.value = false))
    runtime.on('UpdateLoginState', () => {
      if (getLoginState()) return
      // They name the phone, the cards and the balance of who has logged out.
      for (const { window } of [channelSheet, verifySheet]) window?.close()
      this.underWay.value = false
    })
    watch(this.underWay, (isUnderWay) => isUnderWay || this.tellOfChange())
  }

  /** Places an order and pays it, or the last one for the same: all that is sent names what is bought. */
  async buy(
    send: (path: string, body: HttpBody, options: { expect: ['unique_key'] }) => Promise<Placed>,
    path: string,
    body: HttpBody,
    options: Omit<PaymentOptions, 'orderKey'>,
  ) {
    const order = await orderFor(`${path} ${encodeForm(body)}`, async () => {
      const reply = await send(path, body, { expect: ['unique_key'] })
      return reply.ok ? reply.data : undefined
    })
    if (order) this.startPayment({ ...options, orderKey: order.orderKey }, order.paid)
  }

  /** One that turns out to be `paid` is only reported. */
  startPayment(options: PaymentOptions, paid?: OrderPayState) {
    takeOver(this)
    this.options = { ...this.options, bodyData: undefined, ...options }
    this.underWay.value = true
    if (paid) this.newRun({}).succeed(paid)
    else void this.payWhatIsDue(this.options)
  }

  private async payWhatIsDue(options: PaymentOptions) {
    const isDue = await this.newRun({}).isDue()
    if (active !== this || options !== this.options) return
    if (isDue) await this.onInitChannelData(options)
    else this.stop()
  }

  /** Gives up what is under way, without a word to the caller. */
  stop() {
    this.run?.end()
    this.passwordPayData = undefined
    this.underWay.value = false
  }

  private async onInitChannelData(options: PaymentOptions) {
    const { orderKey } = options
    const isOvertaken = () => active !== this || options !== this.options
    ShowCommonWaitingTimer()
    await promiseTimeout(1000)
    if (isOvertaken()) return
    const reply = await post<OrderChannelInfo>(orderChannelPath(orderKey), null, {
      expect: 'record',
      waiting: false,
      changes: false,
      asksForLogin: true,
    })
    if (isOvertaken()) return
    CloseCommonWaitingTimer()
    if (!reply.ok) return this.stop()
    // It may have been paid on another phone.
    if (!costsMoney(reply.data) && (await this.newRun({}).readUp()) === OrderPayStatus.paid) return
    if (isOvertaken()) return
    this.tel = reply.data.tel
    const FromData = GetFromData('payment', 'ChannelSelectComplete')
    channelSheet.open({ orderKey, channelInfo: reply.data, FromData })
  }

  private async onChannelSelectComplete(selection: ChannelSelection) {
    const { totalPayAmount, bSelectDcoin, bSelectBalance, surplusPayAmount, nChannelId } = selection
    const takesFromAccount = bSelectDcoin || bSelectBalance || nChannelId === PaymentChannelId.account
    if (totalPayAmount <= 0 || !takesFromAccount) return this.sendPaymentRequest(selection)
    if (surplusPayAmount > 0 && !(await this.newRun(selection).hasPayer(nChannelId))) return
    this.passwordPayData = selection
    verifySheet.open({
      OrderKey: selection.orderKey,
      CoinPayAmount: selection.dcoinPayAmount,
      BalancePayAmount: selection.balancePayAmount,
      DueAmount: selection.duePayAmount,
      channelId: bSelectBalance ? PaymentChannelId.account : nChannelId,
      Tel: this.tel,
      FromData: GetFromData('payment', 'PasswordVerifySuccess'),
    })
  }

  /** A request whose answer was lost may have paid the order, or a part of it. */
  private async onCancelPasswordVerify() {
    const { options, passwordPayData: selection = {} } = this
    const isUnknown = isInDoubt(paymentPath(options.orderKey))
    const status = isUnknown ? await this.newRun(selection).readUp() : undefined
    if (status === OrderPayStatus.paid || active !== this || options !== this.options) return
    // The sheet keeps what was chosen, and reads by itself what is still due.
    channelSheet.window?.fire('ShowPaymentChannelView', {})
  }

  private async onPasswordVerifySuccess(answer?: PaymentInfo) {
    const selection = this.passwordPayData
    if (!selection) return
    this.passwordPayData = undefined
    const rest = answer?.result?.surplus_amount
    if (toCents(rest) > toCents(selection.surplusPayAmount)) {
      // The balance has shrunk since it was read, and the user hasn't chosen who pays this.
      runtime.dialogs.toast(`账户余额不足，还需支付￥${moneyText(rest)}，请选择其他支付方式`)
      return this.onInitChannelData(this.options)
    }
    const run = this.newRun(selection)
    if (selection.surplusPayAmount <= 0) {
      run.cover()
      return run.poll()
    }
    if (await askToPayRest(selection)) return this.sendPaymentRequest(selection)
    runtime.window.fire('OrderPaymentCancel')
    tellRest(selection)
  }

  private async sendPaymentRequest(selection: ChannelSelection) {
    const { nChannelId: channel, channelPayExtend: extend, token_no } = selection
    const { bodyData = {}, payFail } = this.options
    const isFree = selection.totalPayAmount <= 0
    const run = this.newRun(selection)
    if (!isFree) run.cover()
    const body = merge<FormFields>(isFree ? { channel } : { channel, extend, token_no }, bodyData)
    const info = await run.request(channel, body, {
      codes: { [Code.cardRefused]: showCardFailure },
      onFail: payFail,
    })
    if (!info) return
    this.orderPaymentInfo = info
    await (isFree ? run.poll() : run.handOff(channel, info))
  }

  private newRun(selection: Partial<ChannelSelection>) {
    const { nChannelId, bSelectBalance = false } = selection
    const { orderKey, paySuccess, payFail, payComplete } = this.options
    return (this.run = new PaymentRun(orderKey, {
      paid: (orderInfo) => {
        void this.tellOfChange()
        paySuccess?.({
          unique_key: orderKey,
          orderKey: orderInfo.order_key ?? orderKey,
          showLeftAmount: nChannelId === PaymentChannelId.account || bSelectBalance,
          orderInfo,
          paymentInfo: this.orderPaymentInfo,
        })
      },
      failed(code, message) {
        // After other failures the money may be on its way.
        if (code === CANCELLED) tellRest(selection)
        return payFail?.(code, message)
      },
      undecided: payComplete,
      ended: () => (this.underWay.value = false),
    }))
  }
}

function takeOver(engine: VexaPaymentLogic) {
  active?.stop()
  active = engine
}

async function askToPayRest(selection: ChannelSelection) {
  const lines = [
    selection.bSelectDcoin && `鸽币已经抵扣：￥${selection.dcoinPayAmount}`,
    selection.bSelectBalance && `账户余额已经抵扣：￥${selection.balancePayAmount}`,
    `<b style="color: var(--price)">还需支付：￥${selection.surplusPayAmount}</b>`,
  ]
  const ConfirmTipText = lines.filter(Boolean).join('<br>')
  return (await confirm({ Title: '支付提示', ConfirmTipText, buttons: ['', '继续支付'] })) === 1
}

/** To whoever leaves an order of which a part is paid, unless an earlier try may still pay the rest. */
function tellRest({
  orderKey = '',
  surplusPayAmount: rest = 0,
  totalPayAmount = 0,
}: Partial<ChannelSelection>) {
  if (rest > 0 && rest < totalPayAmount && !isInDoubt(orderStatePath(orderKey)))
    runtime.dialogs.toast(`还差￥${rest}未付，再次支付同一项目时只需付清这部分`)
}
