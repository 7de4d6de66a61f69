import type { LoginAnswer } from '@/core/login'
import { get } from '@/core/server'
import type { Coupon } from '@/wallet/coupons/coupons_common_data'

/** A gift for the new member; type 1 is a coupon. */
export type Prize = { type: number | string } & Partial<Coupon>

/** All that a new member holds is the gift: for whom the answer that names it was lost. */
export async function heldGifts(): Promise<Prize[] | undefined> {
  const reply = await get<{ list?: Coupon[] }>('my-coupon-allow-1.html', { expect: 'record', silent: true })
  const coupons = reply.ok ? reply.data.list : undefined
  return coupons?.length ? coupons.map((coupon) => ({ ...coupon, type: 1 })) : undefined
}

export interface RegistrationAnswer extends LoginAnswer {
  /** The association that the new user belongs to already. */
  haveAssociation?: string | null
  prize?: Prize[] | null
}
