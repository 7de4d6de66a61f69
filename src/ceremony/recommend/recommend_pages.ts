import { fireRefreshEvent, GetFromData, type FromData } from '@/core/from_data'
import { rootWindow } from '@/core/windows'
import { openPage } from '@/navigation/openers/common'
import { runtime } from '@/runtime'
import { useAnswer } from '@/widgets/answers/answer'
import { Chosen } from '../awards/award_tables'
import { chosenTypeOf, entriesOf, prizePath } from '../awards/prize'
import type { AwardPrizeDetail, AwardRecAuctioneer, AwardRecProduct } from '../awards/records'

type Form = 'company' | 'house' | 'goods_company' | 'goods' | 'match' | 'innovate' | 'auctioneer'
type ListPage = `ban_jiang/ceremony_rec_${'auctioneer' | 'goods'}_list`
export type RecommendPage = `ban_jiang/ceremony_rec_${Form}_main` | ListPage
export type RecommendFormPage = `ban_jiang/ceremony_rec_${Form}_sub`

export interface RecommendExtras {
  CeremonyPrizeData?: AwardPrizeDetail
  /** The same under its older name. */
  RecommendData?: AwardPrizeDetail
  FromData?: FromData | null
  AuctioneerData?: AwardRecAuctioneer
  CompanyKey?: string
  GoodsData?: AwardRecProduct
  /** The form of a first entry, which its list closes. */
  CloseViewId?: string
}

type Button = [text: string, page: RecommendPage]

const oneForm = (page: RecommendPage, first = '我要自荐', change = '修改自荐材料') => ({
  first: [first, page] satisfies Button,
  changes: [[change, page]] satisfies Button[],
})

/** The buttons of a prize, before the user's first entry and after it. */
const GRecDataKeys: Partial<Record<number, { first: Button; changes: Button[] }>> = {
  [Chosen.unit]: oneForm('ban_jiang/ceremony_rec_company_main'),
  [Chosen.house]: oneForm('ban_jiang/ceremony_rec_house_main', '鸽舍自荐', '修改鸽舍自荐信息'),
  [Chosen.product]: {
    first: ['企业自荐', 'ban_jiang/ceremony_rec_goods_company_main'],
    changes: [
      ['修改商家信息', 'ban_jiang/ceremony_rec_goods_company_main'],
      ['修改产品信息', 'ban_jiang/ceremony_rec_goods_list'],
    ],
  },
  [Chosen.race]: oneForm('ban_jiang/ceremony_rec_match_main'),
  [Chosen.science]: oneForm('ban_jiang/ceremony_rec_innovate_main'),
  [Chosen.auctioneer]: {
    first: ['我要自荐', 'ban_jiang/ceremony_rec_auctioneer_main'],
    changes: [['修改自荐材料', 'ban_jiang/ceremony_rec_auctioneer_list']],
  },
}

/** The form of a first entry, by `chosen_type`. */
export const GRecommendView: Partial<Record<number, RecommendPage>> = Object.fromEntries(
  Object.entries(GRecDataKeys).map(([kind, buttons]) => [kind, buttons!.first[1]]),
)

export function recommendButtonsOf(detail: AwardPrizeDetail): Button[] {
  const buttons = Number(detail.prize.source) === 2 && GRecDataKeys[chosenTypeOf(detail)]
  if (!buttons) return []
  return entriesOf(detail).length ? buttons.changes : [buttons.first]
}

export function openRecommendPage(page: RecommendPage, extras: RecommendExtras) {
  const id = page === 'ban_jiang/ceremony_rec_goods_company_main' ? 'rec_goods_company_main' : undefined
  openPage(page, extras, { id })
}

/** The prize with the user's own entries as they stand: the page before may not know what was just saved. */
export const useOwnEntries = (prizeKey?: string, onAnswer?: (prize: AwardPrizeDetail) => void) =>
  useAnswer<AwardPrizeDetail>(prizeKey && prizePath(prizeKey), {
    method: 'POST',
    expect: ['prize'],
    ofUser: true,
    onAnswer,
  })

/** After a first entry the list takes the form's place, and its way back to the prize. */
export function handOverToList(page: ListPage, From: string, extras: RecommendExtras) {
  const FromData = { ...(GetFromData() ?? GetFromData(From)!), From }
  openRecommendPage(page, { ...extras, CloseViewId: rootWindow().id, FromData })
}

/** For a list: it closes the form that has handed over to it, and refreshes the prize when it is left. */
export function tieListToPrize({ CloseViewId, FromData }: RecommendExtras) {
  const form = CloseViewId ? runtime.windows.find(CloseViewId) : null
  if (form) setTimeout(() => form.close(), 300)
  runtime.onClose(() => {
    form?.close()
    fireRefreshEvent(FromData)
  })
}
