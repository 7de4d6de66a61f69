/*
 * Joins one lot's answers, the user's balance and the bid component into the state that a bid page
 * draws. Each answer goes to `offer`, whose proposed price then decides the deposit and whether
 * the balance is short. When the countdown ends the lot is asked for again, and the end is taken
 * from that answer, not from the clock. Between answers, `RefreshCurPrice` patches the last one in
 * place.
 */
import { useCountDown } from '@/core/count_down'
import { GetFromData } from '@/core/from_data'
import { plusStorageGetItem } from '@/core/storage'
import { openPage } from '@/navigation/openers/common'
import { runtime } from '@/runtime'
import { useHoldings } from '@/wallet/holdings'
import { useAnswer } from '@/widgets/answers/answer'
import { computed, reactive } from 'vue'
import { phaseOf, secondsToCount, type AuctionGoodsDetail } from '@/auction/lots/auction_goods'
import { bidLimit, GetNeedDeposit } from '@/auction/lots/deposit'
import { olderOwnerPanel, ownerPanel } from '@/auction/lots/owners/half_screens'
import type { AuctionOfferLogic } from '../offer/auction_offer_logic'
import { offerInfoOf, type OfferInfo } from '../offer/offer_price'
import { ownLeadingPrice } from './deposit_texts'

const isOver = ({ auction }: AuctionGoodsDetail) => phaseOf(auction) === 'ended'

interface BidPageOptions {
  GoodsId: string
  offer: AuctionOfferLogic
  /** "v1" or "v2", the generation of the page. */
  second_key?: string
  /** What the bid component gets otherwise than the lot has it. */
  terms?(detail: AuctionGoodsDetail): Partial<OfferInfo> | undefined
}

/** What the pages that bid on one lot share: the lot, the user's deposit, and the ways on. */
export function useBidPage({ GoodsId, offer, second_key, terms }: BidPageOptions) {
  const holdings = useHoldings()
  holdings.sync()
  const detail = useAnswer<AuctionGoodsDetail>(`auction-detail-${encodeURIComponent(GoodsId)}.html`, {
    expect: ['auction'],
    onAnswer(data) {
      // `terms` comes last so that it wins over the lot. It is also the way in for `nFixedPrice`,
      // which `offerInfoOf` doesn't set. For a lot already on show `RefreshOfferInfo` takes over
      // just the price, the step and the standing, so a fixed price has to be there at the first
      // answer.
      offer.RefreshOfferInfo({ ...offerInfoOf(data.auction, data.record), ...terms?.(data) })
      if (isOver(data)) offer.withdrawQuestion()
    },
  })
  // By then a late bid may have given the lot more time.
  useCountDown(() => detail.data && secondsToCount(detail.data.auction, Boolean(detail.data.b_scene_end)), {
    onEnd: detail.renew,
  })

  runtime.on('RechargeSucceed', () => holdings.sync())
  runtime.on('RefreshCurPrice', ({ CurPrice, AddPrice, self_top }) => {
    const { auction, record } = detail.data!
    Object.assign(auction, { curr_price: CurPrice, add_price: AddPrice })
    // Price and `self` change together, because `ownLeadingPrice` reads both from this first bid.
    // Without a bid there is nothing to patch.
    if (record?.[0]) Object.assign(record[0], { price: CurPrice, self: self_top })
    // An outbid user has got the deposit back.
    holdings.sync()
  })

  const ratio = computed(() => detail.data?.auction.auction_ratio)
  // The third argument is the user's own bid while it leads, and 0 once somebody else does.
  const limit = computed(() => bidLimit(holdings.balance, ratio.value, ownLeadingPrice(detail.data?.record)))
  const hasProxy = computed(() => Boolean(detail.data?.proxy_control && detail.data.proxy))

  // `reactive` unwraps the computed refs, so readers need no `.value`. An unknown limit counts as
  // infinite in `isShort`, so no price is called short before the limit is known.
  return reactive({
    detail,
    ratio,
    limit,
    hasProxy,
    isOver: computed(() => Boolean(detail.data && isOver(detail.data))),
    balance: computed(() => holdings.balance),
    deposit: computed(() => GetNeedDeposit(offer.entry.price, ratio.value) ?? '--'),
    isShort: computed(() => offer.entry.price > (limit.value ?? Infinity)),

    openOwner() {
      const { subject, auction } = detail.data!
      // A page that gives no `second_key` gets the older panel, as "v1" does.
      const panel = second_key === 'v2' ? ownerPanel : olderOwnerPanel
      panel.open({ unique_key: subject?.unique_key ?? '', OwnerName: auction.dove_owner ?? '' })
    },

    onClickProxyButton() {
      const extras = { HaveProxy: hasProxy.value, GoodsId, second_key, FromData: GetFromData() }
      // Without a stored '1' the agreement comes first; both pages get the same extras.
      if (plusStorageGetItem('AuctionProxyOffer') === '1')
        openPage('mall/sc_auction_proxy_bid_main', extras, { id: 'auction_proxy_bid_main' })
      else openPage('mall/sc_proxy_offer_agreement', extras, { id: 'proxy_offer_agreement' })
    },
  })
}

export type BidPage = ReturnType<typeof useBidPage>
