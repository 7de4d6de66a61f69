/*
 * Tells the pigeon list to update, and does nothing when its window isn't found.
 */
import { runtime } from '@/runtime'

export const refreshMyPigeons = () => runtime.windows.find('my_pigeon_sub')?.fire('UpdatePigeonList')
