/** Tickets are numbered from 1; the first few are unused, and belong to the first people of the world. */
export const FRESH_TICKETS = 6

export const ticketKey = (serial: number) => `csq${String(serial).padStart(5, '0')}`

/** What the QR code of a ticket says. */
export const ticketText = (key: string) => `https://m.vexa.example/entry-ticket?${key}`
