import { kept, type Feature } from '../feature'
import type { Sample } from '../sample'

/** The orders that the payment apps took money for, as they got them: a record's text or an address. */
const paidOf = kept((): string[] => [])

export const isPaidOutside = (sample: Sample, orderKey: string) =>
  paidOf(sample).some((order) => order.includes(orderKey))

export default {
  routes: { 'POST outside-payment.html': ({ sample, form }) => void paidOf(sample).push(form.order) },
} satisfies Feature
