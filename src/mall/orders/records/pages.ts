import type { Figure } from '@/core/format'
import type { PickupRegistration } from './mall_order'

/** What the pages of an order tell the page that has opened them. */
declare module '@/core/windows' {
  interface PageEvents {
    CancelOrder: { orderKey: string }
    DeleteOrder: { orderKey: string }
    PayOrderSuccess: void
    /** What the server says of it now. */
    OrderRead: { orderKey: string; status: Figure }
    ChangeOrderStatus: { orderKey: string; status: number }
    SceneReceiveSucceed: PickupRegistration
  }
}
