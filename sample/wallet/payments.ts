import type { Routes } from '../sample'

/** The orders that the payment apps took money for, as they got them: a record's text or an address. */
const paid: string[] = []

export const isPaidOutside = (orderKey: string) => paid.some((order) => order.includes(orderKey))

export const payments = (): Routes => ({
  'POST outside-payment.html': ({ form }) => void paid.push(form.order!),
})
