/*
 * Checks how an entry runs through the rows of its form: `valuesOf` fills them from the entry,
 * then `missingOf` gives the message of the first gap or `bodyOf` the fields to send. The rows
 * come from `entryForms`.
 */
import { expect, test } from 'vitest'
import { HTTP_STATIC_URL } from '@/core/settings'
import { entryForms, type EntryForm } from './entry_forms'
import { bodyOf, missingOf, valuesOf } from './rows'

const checkpoint = [1, 2, 3].map(() => ({ dove: 9, homing: 0 }))
const unit = { title: 'a', url: 'http://a/?b&c', amount: 1, number: 1, superior: 'a', checkpoint }
const product = { title: 'a', content: 'a', icon: '/1.jpg', trademark_image: ['/2.jpg'] }

test.each([
  ['company', { ...unit, superior: '', checkpoint: [] }, '请输入执裁单位'],
  ['company', { ...unit, checkpoint: checkpoint.slice(1) }, '请输入集鸽羽数'],
  ['company', unit, '请添加办赛单位照片'],
  ['race', { ...unit, url: '', company: 'a', people: 1 }, '请选择比赛模式'],
  ['house', { title: 'a', tel: 1, number: 1, names: ['a'], content: 'a' }, '请选择鸽舍所在地区'],
  ['innovation', { title: 'a', content: 'a' }, '请输入创新单位（个人）照片'],
  ['goods', product, '请选择生产许可证'],
  ['goods', { ...product, type: '3' }, '请选择产品检测报告'],
  ['goods', { ...product, type: '3', inspect_report: ['/3.jpg'] }, undefined],
] as const)('the form %s misses its rows in its own order (%#)', (kind, entry, message) => {
  const { rows, order }: EntryForm = entryForms[kind]
  expect(missingOf(rows, valuesOf(rows, entry), order)).toBe(message)
})

test('empty optional rows and hidden tiles stay behind, pictures go as absolute addresses', () => {
  const bodyFor = ({ rows }: EntryForm, entry: object) => bodyOf(rows, valuesOf(rows, entry))
  // The fourth stage has a dove number alone, so its homing field stays out. The 0 of the third is
  // sent, because a text row holds it as '0', which isn't empty.
  const stages = bodyFor(entryForms.company, { checkpoint: [...checkpoint, { dove: 5 }] })
  expect(Object.keys(stages).slice(-2)).toEqual(['homing_number[2]', 'dove_number[3]'])
  // Without a type the picker falls back to 2, which hides the report's row.
  expect(bodyFor(entryForms.goods, { ...product, inspect_report: ['/3.jpg'] })).toEqual({
    ...product,
    type: 2,
    icon: `${HTTP_STATIC_URL}/1.jpg`,
    trademark_image: [`${HTTP_STATIC_URL}/2.jpg`],
    production_license: '',
    approval_number: '',
  })
})
