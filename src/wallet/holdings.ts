import { rerequestAccountData } from '@/core/login'
import { reportFailure } from '@/core/server'
import {
  getAccountCreditData,
  getAccountTicketData,
  getPigeonCoinBalance,
  getWalletBalance,
  getWalletFreezeBalance,
} from '@/core/user_records'
import { reactive } from 'vue'

const cached = () => ({
  balance: getWalletBalance(),
  frozen: getWalletFreezeBalance(),
  coins: getPigeonCoinBalance(),
  tickets: getAccountTicketData(),
  credit: getAccountCreditData(),
})

/**
 * What the user holds, from the cached records. `sync` reads them again, at once and after asking the server; the
 * user reads why it can't be asked.
 */
export function useHoldings() {
  const holdings = reactive({
    ...cached(),
    isSynced: false,
    sync(onSynced?: () => void) {
      Object.assign(holdings, cached())
      rerequestAccountData(() => {
        Object.assign(holdings, cached(), { isSynced: true })
        onSynced?.()
      }, reportFailure)
    },
  })
  return holdings
}
