import { runtime } from '@/runtime'
import type { FromData } from '@/core/from_data'

/** The window that has opened this page, while it is open. */
export const openerOf = (from?: FromData | null) => (from ? runtime.windows.find(from.FromViewId) : undefined)
