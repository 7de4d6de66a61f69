/*
 * Answers the app's native calls by passing them on to `phone.outside`, which is looked up when
 * the call comes, so it may be set after the plugin is built. Where the needed part of it is
 * missing, a call rejects with a message or falls back to a default such as false. Database work
 * and notices are done in the browser itself, by modules loaded on first use. The tag reader draws
 * on the same `outside` and remembers the last tag it was given.
 */
import type { NativePlugin, NfcTag, SelectOption, SqlAnswer, TagReader } from '../types'
import type { Outside } from './outside'

const notAvailable = (what: string) => Promise.reject(new Error(`当前设备不支持${what}`))

/** A failure is an answer too, also when the database engine can't be loaded. */
const askDatabase = <Answer extends SqlAnswer>(
  work: (databases: typeof import('./stores/databases')) => Promise<Answer>,
) =>
  import('./stores/databases')
    .then(work)
    .catch(({ message }: Error) => ({ code: 1, message, selectDataList: [] }))

/** The native plugin as far as a browser can be one; the rest is left to whoever plays the outside world. */
export function pluginFor(phone: { outside: Outside }): NativePlugin {
  // False without a `permission` part, so the callers below test for that part first and count its
  // absence as granted.
  const isGranted = (permission: string) => phone.outside.permission?.check([permission]) === 'granted'
  return {
    getPlatformType: () => '',
    showSplashAD: () => notAvailable('开屏广告'),
    checkPermission: (permissions) => phone.outside.permission?.check(permissions) ?? 'undetermined',
    openSystemPermissionSet: (permissions) =>
      phone.outside.permission?.openSettings(permissions) ??
      notAvailable('在应用内修改权限，请在浏览器的网站设置中修改'),
    checkNoticePermission: () =>
      !phone.outside.permission || isGranted('android.permission.POST_NOTIFICATIONS'),
    async openNoticeSettings() {
      await phone.outside.permission?.openSettings(['android.permission.POST_NOTIFICATIONS'])
    },
    // The browser itself asks as soon as a page wants to know the place.
    getLocationPermission: () =>
      !phone.outside.permission || isGranted('android.permission.ACCESS_COARSE_LOCATION'),
    isSupportNfc: () => Boolean(phone.outside.nfc),
    isNfcEnabled: () => phone.outside.nfc?.isOn() ?? false,
    // `??` looks at the returned promise, not at its outcome: a read that fails keeps its own
    // error.
    getCardTagUID: (sheet) => phone.outside.nfc?.readCard(sheet) ?? notAvailable('NFC'),
    getCardAuthData: (challenge, sheet) =>
      phone.outside.nfc?.authenticate(challenge, sheet) ?? notAvailable('NFC'),
    writeDataToNfc: (data, sheet) => phone.outside.nfc?.write(data, sheet) ?? notAvailable('NFC'),
    readCardNfcData: () => phone.outside.nfc?.readData() ?? notAvailable('NFC'),
    closeNfcAdapter: () => phone.outside.nfc?.stop(),
    // This rejects with a plain object instead of an Error, so that the caller gets a code too.
    openFUPay: (order) =>
      phone.outside.payment?.pay(order) ??
      Promise.reject({ code: -10000, message: '当前设备不支持该支付方式' }),
    openWXApplet: async (_appId, _programId, path) =>
      phone.outside.payment ? phone.outside.payment.openMiniProgram(path) : notAvailable('微信小程序支付'),
    // The bar belongs to the browser.
    setNavigationBarColor() {},
    setAppGrayscale: () => void (document.documentElement.style.filter = 'grayscale(100%)'),
    displayNotification: (notice) => import('./notice').then(({ showNotice }) => showNotice(notice)),
    createDatabaseTable: (table) => askDatabase((databases) => databases.createTable(table)),
    execSQL: (option) => askDatabase((databases) => databases.execute(option)),
    // A failed query gives an empty list as well: only `code` tells it from one that found no
    // rows.
    selectSQL: <Row>(option: SelectOption) => askDatabase((databases) => databases.select<Row>(option)),
  }
}

export function tagsFor(phone: { outside: Outside }): TagReader {
  let current: NfcTag | undefined
  return {
    current: () => current,
    listen(technologies, discovered) {
      if (!phone.outside.nfc) throw new Error('当前设备不支持NFC')
      return phone.outside.nfc.listen(technologies, (tag) => {
        // The tag is stored first, because `discovered` is called without it and has to ask
        // `current()`.
        current = tag
        discovered()
      })
    },
  }
}
