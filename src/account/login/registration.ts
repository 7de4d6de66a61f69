import type { LoginAnswer } from '@/core/login'
import type { Coupon } from '@/wallet/coupons/coupons_common_data'

/** A gift for the new member; type 1 is a coupon. */
export type Prize = { type: number | string } & Partial<Coupon>

export interface RegistrationAnswer extends LoginAnswer {
  /** The association that the new user belongs to already. */
  haveAssociation?: string | null
  prize?: Prize[] | null
}
