import { getHtmlFontSize } from '@/core/page'
import type { BarSeriesOption, LineSeriesOption } from 'echarts/charts'
import type { GridComponentOption } from 'echarts/components'
import type { ComposeOption } from 'echarts/core'

type Series = LineSeriesOption | BarSeriesOption
export type ChartOption = ComposeOption<Series | GridComponentOption> & { series: Series[] }

/** A length on a 375 px wide phone as the px of this one, in which a chart's options count. */
export const chartPx = (length: number) => (length * getHtmlFontSize()) / 16

const seriesKinds = { line: () => import('./line_series'), bar: () => import('./bar_series') }

/** The kit with no more kinds of series than the chart has. */
export async function loadChartKit({ series }: ChartOption) {
  const [kit] = await Promise.all([import('./chart_kit'), ...series.map(({ type }) => seriesKinds[type!]())])
  return kit
}
