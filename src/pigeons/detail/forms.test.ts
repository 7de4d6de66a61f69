/*
 * Takes given values through the profile and pedigree forms to their checks and request fields.
 * Checks are compared by the message of the first that fails, so their order is tested along with
 * their conditions. Each profile case lays its change over one stored pigeon that passes by
 * itself, while the pedigree cases go through `pedigreeExtras` first, as data named like the
 * request fields.
 */
import { expect, test } from 'vitest'
import { pedigreeChecks, pedigreeFields, pedigreeForm } from './pedigree_form'
import { pedigreeExtras } from './pigeon_detail'
import { profileChecks, profileFields, profileForm } from './profile_form'

const firstFault = (checks: [boolean, string][]) => checks.find(([failed]) => failed)?.[1]
/**
 * `ChangeInfo` matters here: without it every code would start at 1 and the cases with 0 or
 * undefined would pass.
 */
const stored = {
  ChangeInfo: true,
  FootRing: 'r',
  Name: '北辰',
  Feather: 7,
  Eye: 1,
  State: 4,
  Bloodline: 'null',
}

// The six-character colour is refused with feather 16 but ignored with 7, as a free colour counts
// only for 16.
test.each([
  [{}, undefined],
  [{ Name: 'null' }, '请输入昵称'],
  [{ Name: 'A&B' }, '昵称含有非法字符“&”，请重新输入'],
  [{ Name: '一二三四五六七' }, '信鸽昵称最多可以输入6个字符'],
  [{ Feather: 16 }, '请输入羽色'],
  [{ Feather: 16, FeatherOther: '一二三四五六' }, '羽色为1-5个字符'],
  [{ Feather: 7, FeatherOther: '一二三四五六' }, undefined],
  [{ Feather: 0, Eye: 0 }, '请选择羽色'],
  [{ Eye: undefined }, '请选择眼砂'],
  [{ Bloodline: '甲，乙' }, '血统含有非法字符“，”，请重新输入'],
])('a profile with %o', (change, fault) => {
  expect(firstFault(profileChecks(profileForm({ ...stored, ...change })))).toBe(fault)
})

test('a saved profile keeps a sold state and an unknown gender, and drops a free colour that no longer counts', () => {
  const form = profileForm({ ...stored, FeatherOther: '白', BodyIcon: '/1.jpg' })
  expect(profileFields('r', form)).toMatchObject({
    status: 4,
    gender: 0,
    featherOther: '',
    body_icon: '',
    bloodline: '',
  })
})

// The 500 characters of `mm_blood` raise nothing: only the description's 51 are over a limit.
test.each([
  [{ mother_ring: '1'.repeat(17) }, '母系资料足环号长度超过16个字符'],
  [{ ff_ring: '京1' }, '祖父资料足环号格式错误'],
  [{ mm_info: '鸽'.repeat(51), mm_blood: '鸽'.repeat(500) }, '外祖母资料描述长度超过50个字符'],
  [{ father_info: '😀', mother_ring: '京' }, '父系资料描述含有非法字符“😀”'],
])('a pedigree is refused: %#', (pedigree, fault) => {
  expect(firstFault(pedigreeChecks(pedigreeForm(pedigreeExtras(pedigree))))).toBe(fault)
})

test('a pedigree goes back as it came, with all its fields', () => {
  const fields = pedigreeFields(
    pedigreeForm(pedigreeExtras({ father_ring: 'A-1', father_blood: null, mf_blood: '老国血' })),
  )
  // Six ancestors with three fields each make 18; unset ones are sent as empty texts.
  expect(Object.keys(fields)).toHaveLength(18)
  expect(Object.entries(fields).filter(([, value]) => value)).toEqual([
    ['father_ring', 'A-1'],
    ['mf_blood', '老国血'],
  ])
})
