import type { PickupRegistration } from './mall_order'

/** What the pages of an order tell the page that has opened them. */
declare module '@/core/windows' {
  interface PageEvents {
    CancelOrder: { orderKey: string }
    DeleteOrder: { orderKey: string }
    PayOrderSuccess: void
    ChangeOrderStatus: { orderKey: string; status: number }
    SceneReceiveSucceed: PickupRegistration
  }
}
