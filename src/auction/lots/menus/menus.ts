import { runtime } from '@/runtime'
import { halfScreen } from '@/widgets/dialogs/half_screen'

const host = () => runtime.window

/** The drop-down behind "more". Its share row fires `ShowShareView` at the page that has opened it. */
export const optionsMenu = halfScreen('mall/auction_opt_view', 'ShowOptView', { host })

/** Open it only with a reminder on offer. */
export const reminderDialog = halfScreen('mall/sc_subscribe_remind', 'ShowSubscribeRemindView', { host })
