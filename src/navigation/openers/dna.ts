/*
 * Opens the DNA index behind a login, and the order list directly.
 */
import { openAfterLogin, openPage } from './common'

export function OpenDnaIndexView() {
  openAfterLogin('dna/dna_index')
}

export function OpenDnaOrderList() {
  openPage('dna/dna_order_list_main')
}
