import { timesToDateString, type Figure } from '@/core/format'
import { HTTP_VIDEO_URL } from '@/core/settings'
import { getHttpImageFullUrl } from '@/core/pictures'
import { getCommonSuyStyle, VexaCreateWebview } from '@/core/windows'
import { openPage } from '@/navigation/openers/common'
import { checkLogin } from '@/core/authentication'
import { runtime, type AppWindow } from '@/runtime'
import { fixedEndText, isShowOnly, type FullAuctionGoods } from '../auction_goods'

/** What the sections of a detail page read: of a lot, or of any goods with the same fields. */
export type DetailGoods = Pick<FullAuctionGoods, 'unique_key' | 'name'> &
  Partial<Omit<FullAuctionGoods, 'status'>>

/** One entry for each picture; one without an original stands for itself. */
export const picturesOf = ({ image, original }: Pick<DetailGoods, 'image' | 'original'>) =>
  (image ?? []).map((path, index) => ({
    shown: getHttpImageFullUrl(path),
    original: getHttpImageFullUrl(original?.[index] || path),
  }))

export const videoAddress = ({ video }: Pick<DetailGoods, 'video'>) =>
  video?.[0] ? HTTP_VIDEO_URL + video[0].url : ''

export const genderText = (gender: Figure) => ['未知', '雄'][Number(gender)] ?? '雌'

export function endDateText(goods: DetailGoods, onSite = false) {
  if (!Number(goods.end_time) || isShowOnly(goods)) return ''
  return fixedEndText(goods, '时间待定', onSite) || timesToDateString(goods.end_time)
}

export const openDnaAdvert = (second_key = '') => openPage('dna/dna_common_ad', { second_key, FromType: 1 })

let coupons: { GoodsId: string; window: AppWindow } | undefined

/** The half page with the coupons of the goods that are shown. */
export function onShowCouponsList(GoodsId: string, ms = 300) {
  if (!checkLogin()) return
  if (coupons?.GoodsId !== GoodsId || coupons.window.closed) {
    coupons?.window.close()
    const window = VexaCreateWebview('mall_details_coupons_list_main', undefined, getCommonSuyStyle(0, 0), {
      GoodsId,
    })
    runtime.window.append(window)
    window.hide()
    coupons = { GoodsId, window }
  }
  coupons.window.show('slide-in-bottom', ms)
}
