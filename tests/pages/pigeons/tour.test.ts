/*
 * Hands tour a table of pigeon and query-tool pages, where a row names the page and, where needed,
 * the account, the extras it opens with, stored values and taps. A tap is either a text or a step
 * function, such as the shared scan or the photo upload below. Constants are named after the
 * extras they fill, so rows can use shorthand properties.
 */
import { qrTextOf } from '../../../sample/pigeons/certificates'
import { pigeons } from '../../../sample/world'
import type { TestPhone } from '../phone'
import { enter, tour } from '../tour'
import { scanCode } from '../widgets/camera'
import { certificatePhoto, choosePhoto, FANCIER as as } from './steps'

const FootRing = pigeons[0]!.ring
/**
 * Rows spread this and may override a key afterwards: the invalid row replaces FootRing but keeps
 * SelfPigeon true.
 */
const own = { FootRing, SelfPigeon: true }
const Keyword = '林远翔'
/**
 * The key is the hex of the UTF-8 bytes of the keyword: 林 gives e69e97, and the three characters
 * give 18 digits.
 */
const unique_key = Buffer.from(Keyword).toString('hex')
const result = (Succeed: boolean, Text: string) => ({
  Succeed,
  Text,
  FirstColor: '#28b5ff',
  ResultColor: '#e04040',
})
/**
 * Storage holds text, so the entries are serialised once and serve both history pages, with one
 * failure and one success to show.
 */
const history = JSON.stringify([
  result(false, '该足环号已被他人注册'),
  result(true, `注册成功，足环号${FootRing}。`),
])

const scan = scanCode(qrTextOf('2026-01-0880001'))

/**
 * Uploads a photo of 1800 by 1200 in place of the 300 by 200 default, and finishes once the canvas
 * is there.
 */
async function sharpen(phone: TestPhone) {
  const page = phone.screen('tools_footring_image_verify_main')
  await choosePhoto(phone, page.getByLabel('选择图片'), (await certificatePhoto(phone, 1800, 1200)).buffer)
  await page.locator('canvas').waitFor()
}

// Rows that open the same page differ in name, extras or taps. In the registration result row the
// index becomes the last digit of the ring, so code 0 belongs to 2026-01-0880000 and code 504 to
// 2026-01-0880003.
tour([
  { page: 'my_pigeon_main', as },
  { page: 'my_pigeon_main', as: 'vexa010000', taps: ['添加信鸽'] },
  { page: 'pigeon_filtrate_menu', taps: ['已丢失'] },
  { page: 'pigeon_search_list', as, taps: [enter('云')] },
  { page: 'look_pigeon_info', as, extras: own },
  { page: 'look_pigeon_info', name: 'invalid', as, extras: { ...own, FootRing: '2026-01-0230101' } },
  { page: 'look_pigeon_info', as, extras: own, taps: ['编辑资料'], shows: 'edit_pigeon_info' },
  { page: 'look_pigeon_info', as, extras: own, taps: ['血统书'], shows: 'pigeon_bloodline_book_main' },
  { page: 'other_pigeon_details', as, extras: { FootRing: pigeons[5]!.ring } },
  { page: 'other_pigeon_details', as, extras: { FootRing }, taps: ['信鸽血统书', '展开血统'] },

  { page: 'add_pigeon_ring', as, optional: true },
  { page: 'add_pigeon_ring', name: 'recorded', as, extras: { FootringNumber: '2026-01-0230100', Status: 5 } },
  { page: 'pigeon_ring_deng_ji', as },
  {
    page: 'pigeon_ring_deng_ji_result',
    as,
    optional: true,
    extras: {
      DengjiResultDatas: [0, 505, 511, 504].map((code, index) => ({
        foot_ring: `2026-01-088000${index}`,
        code,
      })),
    },
  },
  { page: 'pigeon_ring_appeal', as, extras: { FootringNumber: '2026-99-0880006' } },
  { page: 'pigeon_ring_appeal_list_main', as },
  { page: 'pigeon_ring_appeal_list_main', as, taps: ['已审核'], shows: 'pigeon_ring_appeal_result' },
  { page: 'pigeon_ring_appeal_list_empty' },

  { page: 'pigeon_barcode_register_main', as, taps: [scan], optional: true },
  { page: 'pigeon_barcode_register_history', storage: { PigeonBarcodeHistory: history } },
  { page: 'tools_barcode_verify', taps: [scan], optional: true },
  { page: 'tools_barcode_verify_history', storage: { ToolsBarcodeHistory: history } },
  { page: 'tools_footring_verify_main', as, optional: true },
  { page: 'tools_footring_image_verify_main', taps: [sharpen] },

  { page: 'tools/footring_score_query_main', name: 'before a search', as },
  { page: 'tools/footring_score_query_main', as, extras: { Keyword: '001235' } },
  { page: 'tools/owner_score_query_main', as, extras: { Keyword: '建军' } },
  { page: 'tools/tools_dove_ovner_detail_main', as, extras: { unique_key } },
  { page: 'tools/owner_trade_query_main', as, extras: { Keyword } },
  { page: 'tools/half_owner_score_query_main', extras: { Keyword } },
  { page: 'tools/half_owner_score_detail_main', extras: { unique_key } },
  { page: 'tools/half_owner_trade_query_main', extras: { Keyword, ViewHeight: 600 } },
])
