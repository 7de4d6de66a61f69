import type { FromData } from '@/core/from_data'
import { isConnectNetwork } from '@/core/network'
import type { PageExtras } from '@/core/windows'
import { runtime, type EventName } from '@/runtime'
import * as Jump from './jumps'

/** How the server names a screen. */
export interface JumpTarget {
  type?: string | number
  unique_key?: string
  /** The address of an outside link. */
  url?: string
  second_key?: string
}

/** One item of the server's decoration of a screen: a menu button, an advert, a banner. */
export interface DecorationItem extends JumpTarget {
  /** Path on the image server. */
  image: string
  /** In pixels of a 750 px wide design. */
  width?: number | string
  height?: number | string
  title?: string
  /** Six hexadecimal digits. */
  color?: string
}

/** What can travel with a jump. */
export interface JumpData {
  From?: string
  RefreshEvent?: EventName
  FromData?: FromData | null
  second_key?: string | null
  three_key?: string

  Name?: string
  AssocName?: string
  LoftName?: string
  ClubName?: string
  j?: string
  w?: string

  column?: number | string | null
  ShareTitle?: string
  ShareImage?: string | null
  PhotoItems?: PageExtras['photo_swipe_view']['PhotoItems']
  OpenIndex?: number
  title?: string
  name?: string
  info?: string
  img?: string

  ClassifyKey?: string | null
  Classis?: boolean
  ClassisKey?: string
  ProductType?: number | string
  SelectTable?: string
  FromViewId?: string
  OrderCate?: 'normal' | 'integral'
  OrderType?: 'all' | 'wait' | 'payed' | 'send'
}

/** Opens the screen of a jump target; for every jump that content or a user starts. Ends once the server has been asked. */
export async function gotoOtherView(
  type?: string | number,
  unique_key?: string,
  url?: string,
  plusData?: JumpData | null,
) {
  if (!isConnectNetwork()) return sayOffline()
  if (Number(type) !== Jump.outsideLink) await gotoView(type, unique_key, plusData)
  else if (url) await gotoView(type, url, plusData)
}

/** Loaded with the first jump, so that no page pays for it at its start. The next ones open at once. */
let router: typeof import('./router') | undefined

/** The same without a look at the network; an outside link is given as the key. */
export async function gotoView(type?: string | number, unique_key?: string, plusData?: JumpData | null) {
  router ??= await import('./router').catch(() => void sayOffline())
  await router?.gotoView(type, unique_key, plusData)
}

const sayOffline = () => runtime.dialogs.alert('网络连接异常，请稍候重试。')

export const openTarget = ({ type, unique_key, url, second_key }: JumpTarget) =>
  gotoOtherView(type, unique_key, url, { second_key })
