/*
 * Types the famous mall's home: the landing data, with share details and a stack of activity
 * modules.
 */
import type { LandingData } from '../homes/mall_home'
import type { MallActivityModule } from '../modules/activity_module'

export interface FamousMallHomeData extends LandingData {
  share?: { title?: string; url?: string; icon?: string; desc?: string } | null
  item?: MallActivityModule[] | null
}
