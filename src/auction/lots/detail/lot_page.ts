import { useCountDown } from '@/core/count_down'
import { isFollowSettled } from '@/core/follow_reply'
import { refreshOpenerOnBack } from '@/core/from_data'
import type { HttpBody } from '@/core/exchange'
import { post } from '@/core/server'
import { getHttpImageFullUrl } from '@/core/pictures'
import { isAssocManagerAccount } from '@/core/user_records'
import { gotoOtherView } from '@/navigation/jump'
import * as Jump from '@/navigation/jumps'
import { openPage } from '@/navigation/openers/common'
import { checkLogin } from '@/core/authentication'
import { OpenNativeShareView } from '@/navigation/sharing/wox_native_share_view'
import { runtime } from '@/runtime'
import { usePolling } from '@/widgets/answers/polling'
import { refuses } from '@/widgets/answers/up_to_date'
import { confirm } from '@/widgets/dialogs/confirm'
import { ref, shallowRef } from 'vue'
import {
  phaseOf,
  refusalOf,
  secondsToCount,
  type AuctionGoodsDetail,
  type FullAuctionGoods,
} from '../auction_goods'
import { optionsMenu } from '../menus/menus'

/** What both generations of the lot page do. Every action is for the lot that is shown, also while a move is under way. */
export function useLotPage(
  GoodsId: string,
  body: HttpBody | undefined,
  isOver: (lot: FullAuctionGoods) => boolean,
) {
  let wanted = GoodsId
  /** What is drawn from it stays untouched by the polls, until a late bid puts off the end. */
  const drawn = shallowRef<AuctionGoodsDetail>()
  const isManager = ref(false)

  const lot = usePolling<AuctionGoodsDetail>(() => `auction-detail-${encodeURIComponent(wanted)}.html`, {
    body,
    expect: ['auction'],
    every: 5000,
    until: ({ auction }) => isOver(auction),
    onAnswer(detail) {
      isManager.value = isAssocManagerAccount()
      const { unique_key, end_time } = drawn.value?.auction ?? {}
      if (detail.auction.unique_key !== unique_key || detail.auction.end_time !== end_time)
        drawn.value = detail
    },
  })
  const shown = () => lot.data!.auction
  const left = useCountDown(() => lot.data && secondsToCount(shown(), Boolean(lot.data.b_scene_end)), {
    onEnd: lot.renew,
  })

  runtime.on('RefreshMallAuctionDetails', lot.renew)
  // An ended lot isn't polled, but says what the user follows.
  runtime.on('UpdateLoginState', lot.renew)
  runtime.on('RefreshFollowStatus', ({ unique_key, FollowStatus }) => setFollow(unique_key, FollowStatus))
  runtime.on('ShowShareView', () => {
    const { share, auction, image } = drawn.value!
    void OpenNativeShareView(share, auction.name, getHttpImageFullUrl(image) || null)
  })
  refreshOpenerOnBack()

  function setFollow(key: string, follow: boolean) {
    if (key === shown().unique_key) shown().follow = follow
  }

  return {
    lot,
    drawn,
    left,
    isManager,

    /** After a failure the page stays with the lot that it shows. */
    async moveTo(key: string) {
      wanted = key
      await lot.load()
      if (lot.outdated && wanted === key) wanted = shown().unique_key
    },

    async follow() {
      if (!checkLogin()) return
      const { unique_key, follow } = shown()
      if (follow) {
        if ((await confirm('您是否前往查看所有关注商品？')) === 1) void gotoOtherView(Jump.followedLots)
      } else {
        const reply = await post(`follow-auction-${encodeURIComponent(unique_key)}-follow.html`)
        if (isFollowSettled(reply, true)) setFollow(unique_key, true)
      }
    },

    showOptions({ currentTarget }: Event) {
      const { unique_key, follow } = shown()
      const OffsetTop = (currentTarget as Element).closest('header')!.offsetHeight
      optionsMenu.open({
        options: {
          unique_key,
          OffsetTop,
          Follow: Boolean(follow),
          FollowType: 'auction',
          FromViewId: runtime.window.id,
        },
      })
    },

    /** If not, the user has been told why. */
    async mayBid() {
      return checkLogin() && !(await refuses(() => refusalOf(lot.data!), lot.load))
    },
  }
}

/** How the price rises; `explain` opens the rules, where there are any. */
export function incrementRuleOf({ add_price_type, ladder }: FullAuctionGoods): {
  text: string
  explain?(): void
} {
  const AddPriceType = Number(add_price_type)
  const explained = (text: string, unique_key?: string) => ({
    text,
    explain: () => void openPage('auction_ladder_price_info', { AddPriceType, unique_key }),
  })
  if (AddPriceType >= 1000 && ladder) return explained(`此商品采用${ladder.name}`, ladder.unique_key)
  if (AddPriceType === 3) return explained('此商品采用258阶梯出价')
  if (AddPriceType === 2) return explained('此商品加价为阶梯加价')
  return { text: AddPriceType === 1 ? '此商品加价为固定加价' : '出价记录' }
}

/** None on site, where the hammer ends a lot. */
export const extensionText = ({ subject, auction }: AuctionGoodsDetail) =>
  Number(subject?.auction_type) === 2 ? '' : auction.delayed_str || '10分钟/次'

/** The lot that closes before this one, while this one is bid on. */
export const precedingLot = (lot: FullAuctionGoods) =>
  phaseOf(lot) === 'bidding' && lot.pre_info?.name && lot.pre_info
