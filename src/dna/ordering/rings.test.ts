/*
 * Checks the path of a form's rings from the amounts through the faults to the order's data, for
 * lists as well as groups. A short notation builds the rows, so each case shows its whole form.
 */
import { expect, test } from 'vitest'
import { formKinds } from './form_kinds'
import { amountsOf, faultOf, newRow, orderDataOf, payableOf, type RingGroup } from './rings'

type Type = keyof typeof formKinds

/** "A,B|C,D" is two groups; in those of types 2 and 3 the first ring is the pigeon itself. */
const groupsOf = (type: Type, form: string): RingGroup[] =>
  form.split('|').map((group, id) => {
    // Amounts read `counted`, faults and order data read `text`. Filling both stands for a field
    // that was left and whose check has ended.
    const rows = group.split(',').map((text) => ({ ...newRow(), text, counted: text.trim() }))
    return type === 2 || type === 3 ? { id, self: rows[0], rows: rows.slice(1) } : { id, rows }
  })

// In "A,B,C|A,D" the shared A counts once: four pigeons less one tested make 3 × 19.9 = 59.7. "A,"
// has no comparison ring yet, so its group costs nothing.
test.each<[Type, string, string, number[]]>([
  [1, 'A,,B,C', 'A', [3, 1, 39.8]],
  [6, 'A,B,C, ', '', [3, 0, 59.7]],
  [2, 'A,B,C|A,D', 'A', [4, 1, 59.7]],
  [2, 'A,', 'A', [0, 0, 0]],
  [2, ',B', '', [2, 0, 39.8]],
  [3, 'A,B,C|B ,D', 'BD', [4, 2, 39.8]],
])('type %i with %j, of which %j are tested', (type, form, known, expected) => {
  const isTested = (ring: string) => [...known].includes(ring)
  const { count, tested, total } = amountsOf(formKinds[type], groupsOf(type, form), isTested, '19.9')
  expect([count, tested, total]).toEqual(expected)
})

// Repeats matter within one group only, so "A,B|A,B" passes. Groups are checked in order, which is
// why the last case reports B before the empty second group.
test.each<[Type, string, string | undefined]>([
  [1, 'A,,B,', undefined],
  [1, 'A,A ', '有重复的足环号，请检查'],
  [5, ' ,', '请输入需要检测信鸽的足环号'],
  [2, 'A,B|A,B', undefined],
  [2, 'A,B|C, ', '足环号不能为空'],
  [2, 'A,B,B,A', '同一组检测中子代和亲代存在相同的足环号：A，请检查修改后重新提交'],
  [3, 'A,B,B|,', '同一组检测中本鸽和比对鸽存在相同的足环号：B，请检查修改后重新提交'],
])('the check of type %i with %j', (type, form, fault) => {
  expect(faultOf(formKinds[type], groupsOf(type, form))).toBe(fault)
})

test('an order carries trimmed rings and no empty rows', () => {
  expect(orderDataOf(formKinds[1], groupsOf(1, ' A, ,B '))).toEqual(['A', 'B'])
  expect(orderDataOf(formKinds[3], groupsOf(3, 'A ,B'))).toEqual([
    { flag: 'A', compare: [{ flag: 'B', relation: 1 }] },
  ])
})

test('a coupon takes off whole cents, and no more than the total', () => {
  expect([payableOf(19.9, '5.5'), payableOf(19.9, 30), payableOf(300, undefined)]).toEqual([14.4, 0, 300])
})
