/*
 * Carries a pigeon's profile from its details to the editor and on to a request. `profileExtras`
 * packs the stored values, `profileForm` makes them editable, `profileChecks` lists what can be
 * wrong with them, and `profileFields` builds the request body. State and gender pass through
 * without a check, so whatever code they start with is sent back unless the form changes it.
 */
import { checkBadWord, illegalText } from '@/core/bad_word'
import { checkTextLimit } from '@/core/validators'
import type { PageExtras } from '@/core/windows'
import { givenText, OTHER_FEATHER } from '../dove'
import type { DoveInDetail } from './pigeon_detail'

export type ProfileForm = ReturnType<typeof profileForm>

export const profileExtras = (dove: DoveInDetail): PageExtras['edit_pigeon_info'] => ({
  ChangeInfo: true,
  Name: dove.name,
  FootRing: dove.foot_ring,
  Gender: dove.gender,
  Eye: dove.eye,
  Feather: dove.feather,
  FeatherOther: dove.featherOther,
  Bloodline: dove.bloodline,
  BodyIcon: dove.body_icon,
  EyeIcon: dove.eye_icon,
  WingIcon: dove.wing_icon,
  State: dove.status,
})

export function profileForm(given: PageExtras['edit_pigeon_info']) {
  // Without `ChangeInfo` every code starts at 1, even if one was given. With it, a missing or
  // non-numeric value becomes 0, which the checks refuse for feather and eye but let through for
  // gender and state.
  const code = (value?: number) => (given.ChangeInfo ? Number(value) || 0 : 1)
  return {
    name: givenText(given.Name),
    gender: code(given.Gender),
    feather: code(given.Feather),
    featherOther: givenText(given.FeatherOther),
    eye: code(given.Eye),
    bloodline: givenText(given.Bloodline),
    status: code(given.State),
    /** Only what has been chosen now: stored photos are not sent again. */
    photos: { body: '', eye: '', wing: '' },
  }
}

const isClean = (text: string) => checkBadWord(text) && checkTextLimit(text, true, true, true, false)

/**
 * The order matters where one value fails twice: feather 0 skips both free-colour checks and
 * reaches the one for a missing choice, and an empty name is reported as missing before its
 * content is looked at.
 */
export const profileChecks = (form: ProfileForm): [failed: boolean, text: string][] => [
  [!form.name, '请输入昵称'],
  [!isClean(form.name), `${illegalText('昵称', form.name)}，请重新输入`],
  [form.name.length > 6, '信鸽昵称最多可以输入6个字符'],
  [form.feather === OTHER_FEATHER && !form.featherOther, '请输入羽色'],
  [form.feather === OTHER_FEATHER && form.featherOther.length > 5, '羽色为1-5个字符'],
  [form.feather <= 0, '请选择羽色'],
  [form.eye <= 0, '请选择眼砂'],
  [!isClean(form.bloodline), `${illegalText('血统', form.bloodline)}，请重新输入`],
]

/**
 * A free colour typed before another feather was picked stays in the form, but is sent as an empty
 * text.
 */
export const profileFields = (foot_ring: string, form: ProfileForm) => ({
  foot_ring,
  name: form.name,
  gender: form.gender,
  feather: form.feather,
  eye: form.eye,
  bloodline: form.bloodline,
  body_icon: form.photos.body,
  body_orientation: 1,
  eye_icon: form.photos.eye,
  eye_orientation: 1,
  wing_icon: form.photos.wing,
  wing_orientation: 1,
  status: form.status,
  featherOther: form.feather === OTHER_FEATHER ? form.featherOther : '',
})
