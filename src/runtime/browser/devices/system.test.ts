import { afterEach, expect, test, vi } from 'vitest'

afterEach(() => vi.unstubAllGlobals())

const LINUX =
  'Mozilla/5.0 (Linux; Android 12; V2148A Build/SP1A.210812.003; wv) AppleWebKit/537.36 (KHTML, like Gecko)'
const VIEW = `${LINUX} Version/4.0`
const HARMONY =
  'Mozilla/5.0 (Phone; OpenHarmony 5.0) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/114.0.0.0 Safari/537.36 ArkWeb/4.1.6.1 Mobile'

test.each([
  // Other apps' own views.
  [
    'DingTalk',
    `${VIEW} Chrome/69.0.3497.100 UWS/3.22.1.233 Mobile Safari/537.36 AliApp(DingTalk/7.0.40) com.alibaba.android.rimet/30718573 Channel/1565683214685 language/zh-CN`,
    false,
  ],
  [
    'DingTalk, older',
    `${VIEW} Chrome/57.0.2987.108 UCBrowser/11.9.4.974 UWS/2.13.1.48 Mobile Safari/537.36 AliApp(DingTalk/4.7.5)`,
    false,
  ],
  [
    'QQ',
    `${VIEW} Chrome/98.0.4758.102 MQQBrowser/6.2 TBS/046247 Mobile Safari/537.36 V1_AND_SQ_8.9.28_3700_YYB_D A_8092800 QQ/8.9.28.10155 NetType/WIFI WebP/0.3.0`,
    false,
  ],
  [
    'WeChat',
    `${VIEW} Chrome/116.0.0.0 Mobile Safari/537.36 XWEB/1160117 MMWEBSDK/20240404 MMWEBID/5104 MicroMessenger/8.0.49.2600(0x28003133) WeChat/arm64 Weixin NetType/WIFI`,
    false,
  ],
  ['WeChat, HarmonyOS', `${HARMONY} MicroMessenger/8.0.6.5 Weixin NetType/WIFI`, false],
  [
    'Baidu',
    `${VIEW} Chrome/97.0.4692.98 Mobile Safari/537.36 T7/13.50 SP-engine/2.88.0 baiduboxapp/13.50.0.10 (Baidu; P1 12) NABar/1.0`,
    false,
  ],
  // Browsers.
  ['UC', `${VIEW} Chrome/100.0.4896.58 UCBrowser/15.5.8.1258 Mobile Safari/537.36`, true],
  ['Quark', `${VIEW} Chrome/100.0.4896.58 Quark/6.8.5.430 Mobile Safari/537.36`, true],
  ['QQ Browser', `${VIEW} Chrome/109.0.5414.86 MQQBrowser/14.4 Mobile Safari/537.36 COVC/046715`, true],
  ['360', `${VIEW} Chrome/86.0.4240.99 Mobile Safari/537.36 360 Aphone Browser (10.1.5)`, true],
  ['Huawei', `${LINUX} Chrome/99.0.4844.88 HuaweiBrowser/13.0.6.302 Mobile Safari/537.36`, true],
  ['Huawei, HarmonyOS', `${HARMONY} HuaweiBrowser/5.1.4.305`, true],
  ['vivo', `${VIEW} Chrome/87.0.4280.141 Mobile Safari/537.36 VivoBrowser/17.0.12.0`, true],
  ['OPPO', `${VIEW} Chrome/90.0.4430.61 Mobile Safari/537.36 HeyTapBrowser/40.8.10.1`, true],
  [
    'Xiaomi',
    `${VIEW} Chrome/100.0.4896.127 Mobile Safari/537.36 XiaoMi/MiuiBrowser/17.8.10 swan-mibrowser`,
    true,
  ],
  [
    'Samsung',
    'Mozilla/5.0 (Linux; Android 13; SAMSUNG SM-S9180) AppleWebKit/537.36 (KHTML, like Gecko) SamsungBrowser/23.0 Chrome/115.0.0.0 Mobile Safari/537.36',
    true,
  ],
  ['Firefox', 'Mozilla/5.0 (Android 13; Mobile; rv:124.0) Gecko/124.0 Firefox/124.0', true],
  // An installed web app has the same.
  [
    'Chrome',
    'Mozilla/5.0 (Linux; Android 10; K) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/124.0.0.0 Mobile Safari/537.36',
    true,
  ],
  [
    'WebKit on Linux',
    'Mozilla/5.0 (X11; Linux x86_64) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/17.0 Safari/605.1.15',
    true,
  ],
])('what can save a file: %s', async (_name, userAgent, saves) => {
  vi.resetModules()
  vi.stubGlobal('navigator', { userAgent })
  expect(Boolean((await import('./system')).download)).toBe(saves)
})
