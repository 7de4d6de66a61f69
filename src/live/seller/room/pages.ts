import type { SellerLiveData } from '../seller_live_data'

declare module '@/core/windows' {
  interface PageExtras {
    'seller_live/seller_video_live_main': { unique_key: string }
    'seller_live/seller_video_live_player': { DetailData: SellerLiveData }
    'seller_live/seller_video_live_info': { DetailData: SellerLiveData }
  }
  interface PageEvents {
    /** From the overlay at the frame, and from there at the player. */
    SellerLivePusherStatus: { isPusher: boolean }
    /** At the frame: leave the room. From it: the room is closing. */
    SellerLiveClose: void
  }
}
