/*
 * Exercises the application check and the texts of a card as plain functions, with no page or
 * server. The application cases each lay a small change over one valid record, so the expected
 * fault follows from that change.
 */
import { expect, test } from 'vitest'
import { faultOf, type MemberApplication } from './application/application'
import { firstLine, stateOf, type MemberCard } from './cards/member_card'

const record: MemberApplication = {
  name: '林远翔',
  card_type: 1,
  cardid: '110000198405160013',
  state: 1,
  city: 2,
  region: 0,
  address: '样例路',
  old_number: '',
  house_number: '1',
  icon: '/1.jpg',
  longitude_degree: '116',
  longitude_minute: '0',
  longitude_second: '0',
  latitude_degree: '39',
  latitude_minute: '0',
  latitude_second: '0',
}

// Cases with several faults pin the order of the checks: with a bad number, no city and no icon,
// the city's toast wins, and a house number of 21 characters is reported before 181 degrees. The
// first case sits on the limits that still pass, 180 degrees and 20 characters.
test.each<[Partial<MemberApplication>, ReturnType<typeof faultOf>]>([
  [
    { longitude_degree: '180', latitude_degree: '-30', latitude_second: '59.9', old_number: 'x'.repeat(20) },
    undefined,
  ],
  [{ card_type: 2, cardid: 'h12345678' }, undefined],
  [{ card_type: 2, cardid: 'H1234567' }, { dialog: '您输入的港澳回乡证格式错误' }],
  [{ cardid: '110000198405160014' }, { dialog: '您输入的身份证号码有误' }],
  [{ cardid: 'wrong', city: 0, icon: '' }, { toast: '请选择鸽棚所在的城市/区域' }],
  [{ latitude_minute: '' }, { toast: '请输入鸽舍纬度' }],
  [{ longitude_degree: '-' }, { toast: '请输入鸽舍经度' }],
  [{ house_number: 'x'.repeat(21), longitude_degree: '181' }, { toast: '鸽舍棚号不能超过20个字符' }],
  [{ longitude_degree: '-180.5' }, { dialog: '鸽棚经度E填写【-180.5】度错误，该数值不能超过180' }],
  [{ latitude_minute: '60' }, { dialog: '鸽棚纬度N填写【60】分错误，该数值必须小于60' }],
])('the check of an application with %o', (change, fault) => {
  expect(faultOf({ ...record, ...change })).toEqual(fault)
})

// Status and binding stay fixed, so the differences come from `enroll_type` alone; only type 3
// takes both lines from the card itself.
test.each([
  [1, '协会', '请尽快绑定您的会员卡', 'card_activate_index'],
  [2, '协会', '请尽快绑定您的会员卡', 'member_info_submit_result_2'],
  [3, '林远翔', '样例路', 'card_activate_index'],
] as const)('a passed card of type %i that is not bound yet', (enroll_type, first, line, leadsTo) => {
  const card: MemberCard = {
    id: 1,
    status: 3,
    b_activate: false,
    enroll_type,
    association_id: 5,
    name: '林远翔',
    address: '样例路',
  }
  expect(firstLine(card, { association: { 5: '协会' } })).toBe(first)
  expect(stateOf(card)).toMatchObject({ line, leadsTo })
})
