/*
 * Tours the ticket list by tab, one ticket both as it is and being edited, and the organisers.
 */
import { ticketKey } from '../../../../sample/lofts/ticket_codes'
import type { TestPhone } from '../../phone'
import { tour } from '../../tour'

const as = '10026001'
const page = 'mall/game_coupon/my_game_coupon_list'
/**
 * Picks a tab by its role within the page, since the tap is handed over as a function.
 */
const tab = (name: string) => (phone: TestPhone) => phone.screen(page).getByRole('tab', { name }).click()
const ticket = { page: 'mall/game_coupon/use_game_coupon', as, extras: { coupon_key: ticketKey(1) } } as const

tour([
  { page, as },
  { page, as, name: 'expired', taps: [tab('已失效')] },
  { page, as, taps: [tab('已使用'), '使用详情'] },
  ticket,
  { ...ticket, taps: ['编辑'] },
  { page: 'mall/game_coupon/support_company_list', extras: { company_key: 'jf7001' } },
])
