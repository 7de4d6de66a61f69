/*
 * Checks the pure helpers of the race pages, from brand icons, empty figures and the report table
 * to the speed chart, name matching and grade headings. Nothing here needs an open page or a
 * server answer: each test passes small literal data and compares the result or its telling parts.
 */
import { expect, test } from 'vitest'
import { getAddressData, getNullData } from './detail/race_detail'
import { firstOfGrades } from './grading/grading'
import { onGetMatchIcon, type LoftMatchItem } from './list/loft_match'
import { linesToConfirm } from './matching/invalid_names'
import { splitAtKeyword } from './matching/matching'
import { flightChart, flightChartWidth, type FlightChartAnswer } from './report/flight_chart'
import { onRefreshTableData } from './report/report'

/**
 * Used by both the report, which heads its columns with `space_distance`, and the chart, which
 * goes by `uiq_key`.
 */
const level_list = [300, 400, 500].map((km) => ({ uiq_key: `k${km}`, name: `${km}关`, space_distance: km }))

test('a race with both brands shows the World Cup', () => {
  const brandOf = (brand_race_id?: number | string) => onGetMatchIcon({ brand_race_id } as LoftMatchItem)
  // 18 is 16 + 2 and so has both bits; 5 is 4 + 1 and has neither; undefined becomes NaN, which
  // `&` treats as 0.
  expect([18, '16', 5, 0, undefined].map(brandOf)).toEqual([2, 16, undefined, undefined, undefined])
})

test('figures of nothing and long places', () => {
  expect([0, '0', '0.00', '', null, '312.5'].map((value) => getNullData(value)).join()).toBe(
    '--,--,--,--,--,312.5',
  )
  expect(['内蒙古锡林浩特市', '内蒙古集宁市', ''].map(getAddressData)).toEqual([
    '内蒙古锡林浩',
    '内蒙古集宁市',
    '--',
  ])
})

test('the report has a rank for each stage, and no stages without birds', () => {
  const foot_ring = ['a', 'b'].map((ring) => ({ foot_ring: ring, info: '灰' }))
  expect(
    onRefreshTableData({ foot_ring, level_list, rank_list: { a: { k300: 7, k400: '0', k500: '12' } } }),
  ).toEqual({
    head: ['足环号', '羽色', '300公里', '400公里', '500公里'],
    rows: [
      ['a', '灰', '7名', '--', '12名'],
      ['b', '灰', '--', '--', '--'],
    ],
  })
  expect(onRefreshTableData({ level_list })).toEqual({ head: ['足环号', '羽色'], rows: [] })
})

test('the chart starts below the slowest speed, and leaves out a stage without one', () => {
  const answer: FlightChartAnswer = {
    user_name: '',
    foot_ring: '',
    number: 1,
    level_list,
    speed_list: { one: { k300: 1402.3, k400: 1300 }, my: { k300: '1180.6', other: 900 } },
    time_list: { k300: '40分' },
  }
  const chartOf = (differences: boolean) => flightChart(answer, differences, (px) => px)
  const labelsOf = (differences: boolean) =>
    chartOf(differences).series.map(({ label }) => label.formatter({ dataIndex: 0 }))
  expect(flightChartWidth(answer)).toBe(210)
  // The lowest speed is 1180.6, floored to 1180 and less 100. The 900 under `other` belongs to no
  // stage of `level_list` and so doesn't count.
  expect(chartOf(false).yAxis.min).toBe(1080)
  expect(chartOf(false).series[1]!.data).toEqual([1180.6, null, null])
  expect([labelsOf(false), labelsOf(true)]).toEqual([
    ['1402.3', '1180.6'],
    ['', '40分'],
  ])
})

test('a name is marked once, and is no markup in a question', () => {
  expect(splitAtKeyword('老王家老王', '老王')).toEqual(['', '老王', '家老王'])
  expect(splitAtKeyword(88168, '16')).toEqual(['88', '16', '8'])
  // The search minds case, so the whole name stays in the first part.
  expect(splitAtKeyword('Abc', 'ab')).toEqual(['Abc', '', ''])
  expect(linesToConfirm('<b>A&B').ConfirmTipText).toBe('<p>&lt;b>A&amp;B</p>')
})

test('a grade has one heading, also when its races come apart', () => {
  const races = [5, 5, 4, '4', 5].map((level, index) => ({ level, name: `${index}`, company: '' }))
  // `4` and `'4'` are compared as text and make one grade; the last 5 gets no second heading.
  expect([...firstOfGrades(races)].map(({ name }) => name)).toEqual(['0', '2'])
})
