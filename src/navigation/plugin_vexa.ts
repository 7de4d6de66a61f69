/*
 * Wraps the native plugin in one object that evens out the platforms and turns most native
 * promises into callbacks or plain answers. Card actions take their sheet from `scanSheet` and
 * report through `complete`; permission names pass through `androidPermissions`. On iOS several
 * methods do nothing or give a fixed answer without reaching the plugin. The plugin and settings
 * are read from `runtime` once, at load.
 */
import { consoleLog } from '@/core/device'
import { isAndroidSystem, isIosSystem } from '@/core/page'
import { compareSystemVersion, DEBUG, debugAlert } from '@/core/settings'
import {
  runtime,
  type CardChallenge,
  type ExecOption,
  type Notice,
  type PaymentAnswer,
  type ScanSheet,
  type SelectAnswer,
  type SelectOption,
  type TableOption,
} from '@/runtime'

const { plugin, settings } = runtime

/**
 * The last member lets other strings through while editors still suggest the four short names.
 */
export type PermissionName = 'CAMERA' | 'GALLERY' | 'LOCATION' | 'CALLPHONE' | (string & {})

/**
 * The status has to be read before the data: on failure the data tells what went wrong, not the
 * result.
 */
type Complete<Data> = (status: 'success' | 'fail', data: Data) => void

interface CardOption<Data> extends Partial<ScanSheet> {
  completeCallback: Complete<Data>
}

export interface CardAuthData {
  token: string
  helper: string
  code: string
}

function androidPermissions(name: PermissionName): string[] {
  if (name === 'CAMERA') return ['android.permission.CAMERA']
  if (name === 'LOCATION') return ['android.permission.ACCESS_COARSE_LOCATION']
  if (name === 'CALLPHONE') return ['android.permission.CALL_PHONE']
  // Any other name is taken for a full Android permission and passed on unchanged.
  if (name !== 'GALLERY') return [name]
  const media = ['android.permission.READ_MEDIA_IMAGES', 'android.permission.READ_MEDIA_AUDIO']
  // True for systems above 12.0: "12.1" and "13" give three permissions, "12" and "12.0" just the
  // storage one.
  const isNew = compareSystemVersion('12.0', runtime.device.systemVersion)
  return ['android.permission.WRITE_EXTERNAL_STORAGE', ...(isNew ? media : [])]
}

/**
 * Only a missing `hintText` falls back to `hint`; an empty string is kept.
 */
const scanSheet = ({ isConinueScan = false, hintText }: Partial<ScanSheet>, hint: string): ScanSheet => ({
  isConinueScan,
  hintText: hintText ?? hint,
})

/** Reports the end of a native action, whichever it is, to the caller. */
function complete<Data>(action: Promise<Data>, completeCallback: Complete<Data | string>) {
  // Both handlers sit in one `then`, so an error thrown by the caller's success handling doesn't
  // call the callback a second time with "fail".
  action.then(
    (data) => completeCallback('success', data),
    (error: Error) => completeCallback('fail', error.message),
  )
}

/** The app's own native plugin. */
export const VexaPlugin = {
  // An empty channel name falls back to "vexa" too, and iOS never asks the plugin.
  PlatformType: () => (isAndroidSystem() && plugin.getPlatformType()) || 'vexa',

  quit: () => runtime.app.quit(),

  ShowSplashAD() {
    if (isIosSystem()) return
    // The outcome is only logged; the method returns before it is known.
    plugin.showSplashAD(settings.SPLASH_AD_APP_ID, settings.SPLASH_AD_SLOT_ID).then(
      (message) => consoleLog(`开屏广告加载成功:${message}`),
      (error: Error) => consoleLog(`开屏广告加载失败:${error.message}`),
    )
  },

  /** Only "permanentdenied" calls for the system's settings. */
  CheckAndroidPermission: (name: PermissionName) =>
    isAndroidSystem() ? plugin.checkPermission(androidPermissions(name)) : 'undetermined',

  OpenAndroidSystemPermission(
    name: PermissionName,
    options: { success?(answer: string): void; fail?(message: string): void } = {},
  ) {
    // On iOS neither `success` nor `fail` is called, so a caller can't count on an answer there.
    if (!isAndroidSystem()) return
    plugin.openSystemPermissionSet(androidPermissions(name)).then(
      (answer) => options.success?.(answer),
      (error: Error) => options.fail?.(error.message),
    )
  },

  CheckNoticePermission: () => plugin.checkNoticePermission(),

  OpenNoticeSettings: () => plugin.openNoticeSettings(),

  LocationPermission: () => isIosSystem() || plugin.getLocationPermission(),

  IsSupportNfc: () => plugin.isSupportNfc(),

  /** iOS checks and asks by itself. */
  IsNfcEnabled: () => isIosSystem() || plugin.isNfcEnabled(),

  GetCardTagUID({ completeCallback, ...sheet }: CardOption<string>) {
    complete(plugin.getCardTagUID(scanSheet(sheet, '请刷卡，读取会员卡')), (status, data) => {
      // The user is told here, and the caller still receives the failure, with the message alone.
      if (status === 'fail') runtime.dialogs.toast(`会员卡识别错误：${data}`)
      completeCallback(status, data)
    })
  },

  /** Lets the card answer the server's challenge. */
  GetCardAuthData({
    random = '',
    authType = '1',
    completeCallback,
    ...sheet
  }: CardOption<CardAuthData | string> & Partial<CardChallenge>) {
    // The plugin answers with an array whose order counts: `['t', 'h', 'c']` becomes token `t`,
    // helper `h` and code `c`. The naming is chained before `complete`, so a failed reading still
    // arrives there as "fail".
    const answer = plugin.getCardAuthData({ random, authType }, scanSheet(sheet, '请重新刷卡，激活会员卡'))
    complete(
      answer.then(([token, helper, code]) => ({ token, helper, code })),
      completeCallback,
    )
  },

  WriteDataToNfc({ data = '', completeCallback, ...sheet }: CardOption<string> & { data?: string }) {
    // Kept as a function because calling the plugin starts the native action at once; on iOS that
    // has to happen after the delay, not before it.
    const write = () =>
      complete(plugin.writeDataToNfc(data, scanSheet(sheet, '请重新刷卡，进行二次验证')), completeCallback)
    // The scan sheet of the card's last reading has to close first.
    if (isIosSystem()) setTimeout(write, 4000)
    else write()
  },

  ReadCardNfcData({ completeCallback }: { completeCallback: Complete<string> }) {
    // iOS reads nothing and reports success with an empty string. The callback then runs before
    // this method returns, unlike on Android.
    if (isAndroidSystem()) complete(plugin.readCardNfcData(), completeCallback)
    else completeCallback('success', '')
  },

  CloseNfcAdapter: () => plugin.closeNfcAdapter(),

  /** Takes the payment record that the server returned for the order. */
  OpenFuiouPayment(payParam: object, completeCallback: Complete<PaymentAnswer>) {
    // `complete` doesn't fit here: a refusal carries a payment answer rather than an `Error`, and
    // the caller gets it whole instead of a message.
    plugin.openFUPay(payParam).then(
      (answer) => completeCallback('success', answer),
      (answer: PaymentAnswer) => completeCallback('fail', answer),
    )
  },

  /** Gives whether the mini program has opened. Only the server learns how the payment ends. */
  async OpenWXAppletPayment(path: string) {
    // A refusal becomes a toast and `false`, so callers can await the result without catching
    // anything.
    try {
      await plugin.openWXApplet(settings.WX_APP_ID, settings.WX_PAYMENT_PROGRAM_ID, path, DEBUG ? 2 : 0)
      return true
    } catch (error) {
      runtime.dialogs.toast((error as Error).message)
      return false
    }
  },

  SetNavigationBarColor(color: string) {
    if (isAndroidSystem()) plugin.setNavigationBarColor(color)
  },

  SetAppGrayscale: () => plugin.setAppGrayscale(),

  /** The in-app notice; a tap on it hands its jump target back. */
  DisplayNotification<Target>({
    jumpInfo,
    callbackFun,
    ...notice
  }: Notice & { jumpInfo: Target; callbackFun?(jumpInfo: Target): void }) {
    // `jumpInfo` was split from the notice above, so the plugin doesn't receive it; the closure
    // keeps it until the promise is fulfilled.
    plugin.displayNotification(notice).then(
      () => callbackFun?.(jumpInfo),
      () => debugAlert('显示站内消息失败'),
    )
  },

  CreateDatabaseTable: (option: TableOption) => plugin.createDatabaseTable(option),

  ExecSQL: (option: ExecOption) => plugin.execSQL(option),

  SelectSQL<Row>(option: SelectOption, callback: (answer: SelectAnswer<Row>) => void) {
    void plugin.selectSQL<Row>(option).then(callback)
  },
}
