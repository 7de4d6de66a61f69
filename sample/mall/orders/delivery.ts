/** The way of a paid order to its buyer, by the association's clock. */
import { Failure } from '../../feature'
import { cycle, DAY } from '../../kit'
import type { Sample } from '../../sample'
import type { Seller } from '../../world'

/**
 * Paid and shipped are the stages an order can still leave; `isOver` counts the other three as
 * ended. The numbers go out unchanged as `status` of a paid order, so they cannot be renumbered
 * here alone.
 */
export const Stage = { paid: 1, refused: 2, unhandled: 3, shipped: 4, completed: 5 } as const
export const SHIPS_AFTER = DAY
export const RECEIVED_AFTER = 10 * DAY

/** This shop refuses all its orders. */
export const refuses = ({ key }: Seller) => key === 'dp309'

export interface Delivery {
  stage: number
  shippedAt?: number
  isDeleted?: boolean
  onRefused?(): void
  onCompleted?(): void
}

/**
 * The due time counts from `at`, not from the moment of the call. The timer looks at the stage
 * again because the buyer may have confirmed the receipt meanwhile, and a second `complete` would
 * run `onCompleted` twice.
 */
export function ship(sample: Sample, delivery: Delivery, at = sample.clock.now()) {
  if (delivery.stage !== Stage.paid) return
  delivery.stage = Stage.shipped
  delivery.shippedAt = at
  sample.clock.at(at + RECEIVED_AFTER, () => delivery.stage === Stage.shipped && complete(delivery))
}

export function refuse(delivery: Delivery) {
  if (delivery.stage !== Stage.paid) return
  delivery.stage = Stage.refused
  delivery.onRefused?.()
}

/**
 * Does not look at the stage itself: the callers must do so, since `onCompleted` books points and
 * proceeds at each call.
 */
export function complete(delivery: Delivery) {
  delivery.stage = Stage.completed
  delivery.onCompleted?.()
}

/** Nothing changes when it is repeated, as after a lost answer. */
export function confirmReceipt(delivery: Delivery) {
  if (delivery.stage === Stage.shipped) complete(delivery)
  else if (delivery.stage !== Stage.completed) throw new Failure(108)
}

export const isCalledOff = (stage: number) => stage === Stage.refused || stage === Stage.unhandled
export const isOver = ({ stage }: Delivery) => stage !== Stage.paid && stage !== Stage.shipped

/**
 * Gives a falsy value before shipping, which adds nothing when `fullOrder` spreads it. The time
 * left is shown only until receipt.
 */
export const shippingOf = (sample: Sample, { stage, shippedAt }: Delivery) =>
  shippedAt && {
    post_type: cycle(['远翔快递', '鸿雁物流'], shippedAt),
    post_number: `YX${shippedAt}`,
    ...(stage === Stage.shipped && {
      sendout_interval_times: shippedAt + RECEIVED_AFTER - sample.clock.now(),
    }),
  }
