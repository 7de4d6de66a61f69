/*
 * Chooses the delivery address from the user's address book. Picking and adding happen on other
 * pages, which report back through `RefreshAddressInfo`; the handler notes the id and reloads the
 * book, and `address` follows from both.
 */
import { isDefaultAddress, type ExpressAddress } from '@/account/addresses/address_book'
import { openPage } from '@/navigation/openers/common'
import { runtime } from '@/runtime'
import { useAnswer } from '@/widgets/answers/answer'
import { computed, ref } from 'vue'

/** Where a prize goes: the address that the user has picked or added, at first the default one. */
export function useWinnerAddress({ auto = true } = {}) {
  const book = useAnswer<ExpressAddress[]>('express-address.html', { expect: 'list', auto })
  const chosenId = ref<string>()
  // Ids are compared as text, since they may come as numbers. A chosen id that the book lacks
  // gives no address, not the default one, so a newly added address appears only after the reload.
  const address = computed(() =>
    book.data?.find(chosenId.value ? ({ id }) => `${id}` === chosenId.value : isDefaultAddress),
  )

  runtime.on('RefreshAddressInfo', (detail) => {
    if (detail?.address_id) chosenId.value = `${detail.address_id}`
    void book.load()
  })

  // Tells the opened page which window to answer and with which event.
  const answer = { FromViewId: runtime.window.id, RefreshEvent: 'RefreshAddressInfo' } as const
  const pick = () => openPage('mall_select_address', { ...answer, ShowManager: false })
  const add = () => openPage('shop_new_address_main', answer)
  return { book, address, pick, add }
}
