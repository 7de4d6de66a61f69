import { OpenLoginView } from '@/core/authentication'
import * as Code from '@/core/result_codes'
import { confirm } from '@/widgets/dialogs/confirm'
import { AuctionOfferLogic } from '../offer/auction_offer_logic'

/** The bid component of the first generation's pages: its price can be typed. */
export const AuctionCommonOffer = () =>
  new AuctionOfferLogic({
    nNumToText: Infinity,
    onFailCallback(code) {
      if (code !== Code.bidNeedsLogin) return false
      const ConfirmTipText = '<p>出价失败，您尚未登录！</p><p>请您登录后重新出价</p>'
      void confirm({ ConfirmTipText, buttons: ['', '确定'] }).then(() => OpenLoginView())
      return true
    },
  })
