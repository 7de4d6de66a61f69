import type { ChartOption } from '@/widgets/charts/chart'

type ByStage = Record<string, number | string>

export interface FlightChartAnswer {
  race_info?: { name: string; year: number | string }
  user_name: string
  foot_ring: string
  /** Of the entry. */
  number: number | string
  /** In km. */
  total_distance?: number | string
  level_list?: { uiq_key: string; name: string }[]
  /** In metres a minute: the winner's and this bird's. */
  speed_list?: { one?: ByStage; my?: ByStage }
  /** The bird's time behind the winner, as text. */
  time_list?: ByStage
}

export const WINNER_COLOR = '#B5503F'
export const MY_COLOR = '#5A6899'

/** In px of a 375 px wide phone. */
export const flightChartWidth = ({ level_list }: FlightChartAnswer) => 90 + 40 * (level_list?.length ?? 0)

/** `px` turns the lengths of a 375 px wide phone into those of the screen. */
export function flightChart(
  { level_list, speed_list, time_list }: FlightChartAnswer,
  showsDifferences: boolean,
  px: (length: number) => number,
) {
  const stages = level_list ?? []
  const speedsOf = (speeds?: ByStage) => stages.map(({ uiq_key }) => Number(speeds?.[uiq_key]) || null)
  const [winner, my] = [speedsOf(speed_list?.one), speedsOf(speed_list?.my)]
  const shown = [...winner, ...my].filter((speed) => speed !== null)

  const line = (data: typeof my, color: string, position: 'top' | 'bottom', labels?: ByStage) => ({
    type: 'line' as const,
    data,
    color,
    smooth: true,
    symbol: 'circle',
    symbolSize: px(7),
    showAllSymbol: true,
    label: {
      show: true,
      position,
      color,
      fontSize: px(12),
      formatter: ({ dataIndex }: { dataIndex: number }) => `${labels?.[stages[dataIndex]!.uiq_key] ?? ''}`,
    },
  })
  const axisLabel = { fontSize: px(11), color: '#666d7a' }

  return {
    grid: { left: px(50), right: 0, top: px(30), bottom: px(30) },
    xAxis: {
      type: 'category',
      data: stages.map(({ name }) => name),
      axisTick: { show: false },
      axisLine: { lineStyle: { color: '#c9ced8' } },
      axisLabel: { ...axisLabel, interval: 0 },
    },
    yAxis: {
      type: 'value',
      min: shown.length ? Math.floor(Math.min(...shown)) - 100 : 0,
      splitLine: { lineStyle: { color: '#ebedf2' } },
      axisLabel: { ...axisLabel, formatter: (speed: number) => `${speed}` },
    },
    series: [
      // Two that are about equal would print their speeds over each other.
      line(winner, WINNER_COLOR, 'top', showsDifferences ? undefined : speed_list?.one),
      line(my, MY_COLOR, 'bottom', showsDifferences ? time_list : speed_list?.my),
    ],
  } satisfies ChartOption
}
