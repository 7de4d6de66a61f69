import { rerequestAccountData } from '@/core/login'
import { reportFailure } from '@/core/server'
import {
  getAccountCreditData,
  getAccountTicketData,
  getPigeonCoinBalance,
  getWalletBalance,
  getWalletFreezeBalance,
} from '@/core/user_records'
import { runtime } from '@/runtime'
import { useLoadingAgain } from '@/widgets/answers/loads_again'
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
 * user reads why it can't be asked, but only at first. After that they follow what is changed on other pages.
 */
export function useHoldings() {
  const again = useLoadingAgain(() => sync())
  const holdings = reactive({ ...cached(), isSynced: false, sync })
  let silent = false
  // A login brings them.
  runtime.on('UpdateLoginState', () => Object.assign(holdings, cached()))

  async function sync(onSynced?: () => void) {
    Object.assign(holdings, cached())
    again.asking()
    await rerequestAccountData(
      () => {
        again.answered({ ok: true, code: 0, data: undefined })
        Object.assign(holdings, cached(), { isSynced: true })
        onSynced?.()
      },
      (failure) => {
        again.answered(failure)
        reportFailure(failure, { silent })
      },
    )
    silent = true
  }
  return holdings
}
