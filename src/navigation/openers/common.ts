import { checkAuthenticationState, OpenLoginView } from '@/core/authentication'
import { type HttpMethod } from '@/core/exchange'
import * as Code from '@/core/result_codes'
import { request, type WholeRequest } from '@/core/server'
import { getLoginState } from '@/core/user_records'
import {
  getCommonShowMode,
  laterWindows,
  openFixedWindow,
  rootWindow,
  VexaOpenWindow,
  type PageExtras,
  type PagePath,
} from '@/core/windows'
import {
  runtime,
  type Animation,
  type AppWindow,
  type Extras,
  type ShowMode,
  type WindowStyle,
} from '@/runtime'

/** What a page's window has other than the common one; the id is the last part of the page's path. */
export interface Look {
  id?: string
  styles?: WindowStyle
  aniShow?: Animation
}
export const popUp: Look = { styles: { background: 'transparent' }, aniShow: 'zoom-fade-out' }

type ExtrasAndLook<Page extends PagePath> =
  Record<never, never> extends PageExtras[Page]
    ? [extras?: PageExtras[Page] | null, look?: Look]
    : [extras: PageExtras[Page], look?: Look]

function showMode(extras?: object | null, look: Look = {}): ShowMode {
  const { styles, show, waiting } = getCommonShowMode()
  return {
    styles: { ...styles, ...look.styles },
    show: { ...show, aniShow: look.aniShow ?? show.aniShow },
    waiting,
    ...(extras && { extras: extras as Extras }),
  }
}

/** The functions below check the extras of a page themselves. */
type Open = (page: PagePath, id?: string, mode?: ShowMode) => AppWindow

export function openPage<Page extends PagePath>(
  page: Page,
  ...[extras, look]: ExtrasAndLook<Page>
): AppWindow {
  return (VexaOpenWindow as Open)(page, look?.id, showMode(extras, look))
}

const ROOMS = [
  'vexa_normal_live_play_main',
  'seller_live/seller_video_live_main',
  'mall/sc_auction_hall_new_main',
  'auction_topic/auction_hall_onebyone_main',
] as const
type Room = (typeof ROOMS)[number]
const pageOf = ({ address }: AppWindow) => address.split('?')[0]
const isRoom = (window: AppWindow) => ROOMS.includes(pageOf(window) as Room)

/**
 * Back into a room or hall that is open; false where there is none. What lies over it closes, but for a half-filled form: the way
 * back then leads to that.
 */
export function returnToRoom(page: Room, unique_key: string): boolean {
  const windows = runtime.windows.all()
  const room = windows.find(
    (window) => !window.parent && pageOf(window) === page && window.extras.unique_key === unique_key,
  )
  if (!room) return false
  const top = runtime.windows.top()
  const busy = windows.filter((window) => window.busy).map((window) => rootWindow(window))
  const over = laterWindows(room).filter((window) => isRoom(window) || !busy.includes(window))
  for (const window of over) window.close(window === top ? 'slide-out-right' : 'none', 150)
  room.show()
  return true
}

/** False once the user has gone on to another page: a late answer opens nothing over that. The start's advert is no page. */
export const isHere = () =>
  runtime.window.onTop || Boolean(runtime.windows.find('runtime_full_ad_view')?.onTop)

const asked = new Set<string>()

/**
 * For a page that needs an answer before it opens, if need be after a login. A second tap meanwhile would open it twice, and
 * is dropped. A notification can ask from below other pages.
 */
export async function askServer<Data>(
  method: HttpMethod,
  path: string,
  onAnswer: (data: Data) => void,
  options?: WholeRequest<Data>,
) {
  if (asked.has(path)) return
  asked.add(path)
  const codes = {
    ...options?.codes,
    [Code.loginNeeded](_: unknown, text: string) {
      runtime.dialogs.toast(text)
      OpenLoginView(undefined, () => void askServer(method, path, onAnswer, options))
    },
  }
  // The waiting dialog holds the whole phone: it may not last as long as a POST.
  const whole = { method, expect: 'record', timeout: 20000, ...options, codes } as const
  const [wasHere, top] = [isHere(), runtime.windows.top()]
  const reply = await request<Data>(path, whole).finally(() => asked.delete(path))
  if (reply.ok && (isHere() || (!wasHere && runtime.windows.top() === top))) onAnswer(reply.data)
}

/** Opens a page that takes no extras. For a logged-out user the login page opens it after the login. */
export function openAfterLogin(page: PagePath, look?: Look) {
  const mode = look && showMode(null, look)
  if (getLoginState()) (VexaOpenWindow as Open)(page, undefined, mode)
  else OpenLoginView({ OpenViewUrl: page, OpenViewId: page.split('/').at(-1), ShowMode: mode })
}

/** Opens a page in a window that keeps its name, behind the gates that are asked for. */
export function onOpenNewView<Page extends PagePath>(
  strViewId: string,
  strViewUrl: Page,
  bLogin = false,
  bAuthentication = false,
  bLoginGoto = true,
  ...[extras]: ExtrasAndLook<Page>
) {
  if (bLogin && !getLoginState()) {
    const opensAfterwards = bLoginGoto && !bAuthentication
    return OpenLoginView(opensAfterwards ? { OpenViewUrl: strViewUrl, OpenViewId: strViewId } : undefined)
  }
  if (bAuthentication && !checkAuthenticationState()) return
  ;(openFixedWindow as Open)(strViewUrl, strViewId, showMode(extras))
}
