/*
 * Checks the order helpers against two tables of cases. The first pairs the text of the list with
 * whether the order can be deleted; the second joins all ring blocks into one string, so that a
 * missing, surplus or misplaced mark shows up. Some numbers come as strings, since the helpers
 * convert before they compare.
 */
import { expect, test } from 'vitest'
import { canDelete, listStatusText, ringBlocksOf } from './dna_order'

test.each([
  ['1', '1', 2, '竞拍成功，等待付款', false],
  [1, 2, 2, '订单已取消', true],
  [1, 3, 1, '支付超时', true],
  [1, 9, 1, '', true],
  [2, '2', 1, '已退单', true],
  [2, 7, 1, '交易成功', true],
  [3, 1, 1, '', false],
])('pay %j with status %j', (pay, status, sale_type, text, deletable) => {
  expect([listStatusText({ pay, status, sale_type }), canDelete({ pay, status })]).toEqual([text, deletable])
})

/**
 * Ring C has neither `is_testing` nor `compare_no`, so no row marks it free or gives it a report.
 */
const compare = [
  { flag: 'B', relation_name: '父鸽', is_testing: true, compare_no: 'R2' },
  { flag: 'C', relation_name: '母鸽' },
]
const flag_info = [
  { flag: 'A', is_testing: true, report_no: 'R1', compare },
  { flag: 'D', is_testing: true },
]

test.each([
  [1, 1, '检测 足环号1：A免费 足环号2：D免费'],
  [6, 2, '检测 足环号1：AR1 足环号2：D免费'],
  [5, 1, '检测 足环号1：A 足环号2：D'],
  [2, 1, '检测-1 子代：A免费 父鸽：B免费 母鸽：C 检测-2 子代：D免费'],
  [3, 2, '检测-1 本鸽：A 比对鸽1：BR2 比对鸽2：C 检测-2 本鸽：D'],
  [4, 2, ''],
])('the rings of type %i with pay %i', (product_type, pay, expected) => {
  const lines = ringBlocksOf({ product_type, pay, status: 1, product_name: '检测', flag_info }).flatMap(
    ({ title, rows }) => [
      title,
      ...rows.map(({ text, isFree, report }) => text + (isFree ? '免费' : '') + (report?.number ?? '')),
    ],
  )
  expect(lines.join(' ')).toBe(expected)
})
