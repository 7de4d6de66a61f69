import { isBase64Image } from '@/core/device'
import { HTTP_STATIC_URL } from '@/core/settings'
import { backToSpecifiedPage } from '@/core/windows'
import { VexaFileLocalURL } from '@/core/pictures'
import { openPage } from '@/navigation/openers/common'
import { runtime } from '@/runtime'

/** A pigeon as lists have it. Texts that were never set come as null or as "null". */
export interface Dove {
  foot_ring: string
  name?: string | null
  gender?: number
  eye?: number
  feather?: number
  featherOther?: string | null
  body_icon?: string | null
  /** -1 invalid, else a code of `pigeonStates`. */
  status: number
  /** In metres a minute. */
  speed?: number | string | null
}

export const pigeonGenders = ['未知', '雌', '雄']
export const pigeonEyes = ['未知', '黄眼', '砂眼', '牛眼']
export const pigeonFeathers =
  '未知 雨点 雨白条 深雨点 花雨点 花 黑 灰 灰白条 灰花 绛 绛雨点 绛白条 红轮 红楞 花绛 其他'.split(' ')
export const pigeonStates = ['未知', '正常', '已丢失', '已死亡', '已出售', '未注册']

export const OTHER_FEATHER = 16
/** Somebody else has registered its ring. */
export const INVALID = -1
/** Its ring is recorded, but not registered. */
export const UNREGISTERED = 5

export const givenText = (text?: string | null) => (text == null || text === 'null' ? '' : text)

export const stateName = (status: number) =>
  Number(status) === INVALID ? '无效' : (pigeonStates[status] ?? '')

/** As `雄-雨点-黄眼`. */
export function looksOf({ gender = 0, feather = 0, featherOther, eye = 0 }: Dove) {
  const colour = (Number(feather) === OTHER_FEATHER && givenText(featherOther)) || pigeonFeathers[feather]
  return [pigeonGenders[gender], colour, pigeonEyes[eye]].map((name) => name ?? '未知').join('-')
}

/** Empty where there is no photo. */
export function photoAddress(value?: string | null) {
  const photo = givenText(value)
  return !photo || isBase64Image(photo) ? photo : HTTP_STATIC_URL + photo
}

export const NO_PHOTO = VexaFileLocalURL('pigeons/no_photo.svg', 'images')

/** Another owner's pigeon is shown in the pigeon page that has led to that owner. */
export function onClickPigeonItem(ring: string, bOther = false) {
  if (!bOther) return void openPage('look_pigeon_info', { FootRing: ring, SelfPigeon: true })
  const content = runtime.windows.find('other_pigeon_details_sub')
  content?.fire('ResetOpenOtherPigeonDetailsView', { PigeonFootring: ring })
  backToSpecifiedPage(content?.parent?.id)
}
