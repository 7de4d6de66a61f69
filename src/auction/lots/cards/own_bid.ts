import type { Figure } from '@/core/format'
import { useAnswer } from '@/widgets/answers/answer'
import { computed, watch } from 'vue'
import type { AuctionGoods, AuctionGoodsDetail } from '../auction_goods'

/**
 * The user's own bid on a lot of a list. Once the price has moved, others have passed it, or it has been raised: only the
 * lot itself tells.
 */
export function useOwnBid(lot: () => AuctionGoods, price: () => Figure) {
  const movedTo = () => (Number(price()) !== Number(lot().curr_price) ? Number(price()) : 0)
  const detail = useAnswer<AuctionGoodsDetail>(
    () => movedTo() > 0 && `auction-detail-${encodeURIComponent(lot().unique_key)}.html`,
    { expect: ['auction'], auto: false },
  )
  watch(movedTo, (moved) => moved && detail.renew(), { immediate: true })

  function known(): AuctionGoods['offer'] {
    const { offer } = lot()
    const read = Number(detail.data?.auction.curr_price)
    // An answer older than the list knows nothing of what the user has bid since.
    if (!movedTo() || !(read > Number(lot().curr_price))) return offer
    const { record, proxy } = detail.data!
    const own = record?.find(({ self }) => self)
    if (!own) return offer && { ...offer, status: 2 }
    return {
      status: own.status ?? 2,
      price: proxy?.price ?? own.price,
      proxy: Boolean(proxy) || own.is_proxy,
    }
  }

  return computed(() => {
    const offer = known()
    const isPassed = movedTo() > Number(offer?.price)
    // He may have bid again, but the bid that is known leads no more.
    return offer && isPassed && Number(offer.status) === 1 ? { ...offer, status: '' } : offer
  })
}
