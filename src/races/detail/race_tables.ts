import type { MaybeFigure } from '@/core/format'
import type { SlideColumn } from '@/widgets/lists/slide_table'

/** Texts to show as they come. */
export interface RaceTableRow {
  serial?: MaybeFigure
  rank?: MaybeFigure
  name?: string
  area?: string
  foot_ring?: string
  dove_info?: string
  house_number?: string
  house_longitude?: string
  house_latitude?: string
  distance?: MaybeFigure
  time?: string
  speed?: MaybeFigure
  fly_time?: MaybeFigure
  association?: string
  /** Somebody has registered the pigeon. */
  owner?: boolean
  /** The user has. */
  self?: boolean
}

export type TableKind = 'signup' | 'collect' | 'result'

interface RaceTable {
  timeTitle: string
  /** The columns of a loft's race and of any other; the first two stay in place. */
  loft: Column[]
  full: Column[]
  /** Whether a stage of that status has rows. */
  offers(status: number): boolean
  emptyText: string
  /** Milliseconds from the tap on the empty table to the new request. */
  reloadDelay: number
}

const allColumns = {
  serial: ['序号', 50],
  rank: ['名次', 50],
  name: ['鸽主姓名', 80],
  area: ['地区', 60],
  foot_ring: ['足环号', 122],
  dove_info: ['赛鸽资料', 100],
  house_number: ['会员棚号', 76],
  house_longitude: ['鸽棚坐标', 116],
  distance: ['空距（KM）', 92],
  time: ['', 148],
  speed: ['飞行速度(米/分)', 116],
  fly_time: ['飞行时间(秒)', 96],
  association: ['隶属协会', 128],
} as const
type Column = keyof typeof allColumns

const bird = ['foot_ring', 'dove_info'] as const
const house = ['house_number', 'house_longitude'] as const
const flight = ['time', 'speed', 'fly_time'] as const

export const raceTables: Record<TableKind, RaceTable> = {
  signup: {
    timeTitle: '报名时间',
    loft: ['serial', 'name', 'area', ...bird, 'time'],
    full: ['serial', 'name', ...bird, 'time'],
    offers: () => true,
    emptyText: '暂时没有报名信息',
    reloadDelay: 2000,
  },
  collect: {
    timeTitle: '集鸽时间',
    loft: ['serial', 'name', ...bird, 'time'],
    full: ['serial', 'name', ...bird, ...house, 'time'],
    offers: (status) => status > 0,
    emptyText: '暂时没有集鸽信息',
    reloadDelay: 1000,
  },
  result: {
    timeTitle: '归巢时间',
    loft: ['rank', 'name', ...bird, ...flight],
    full: ['rank', 'name', ...bird, ...house, 'distance', ...flight, 'association'],
    offers: (status) => status === 2,
    emptyText: '暂时没有比赛结果',
    reloadDelay: 2000,
  },
}

/** In a national race (type 2) the association stands in the place of the flight time. */
export function columnsOf(kind: TableKind, IsLoftMatch?: boolean, type?: MaybeFigure): SlideColumn[] {
  const { loft, full, timeTitle } = raceTables[kind]
  return (IsLoftMatch ? loft : full)
    .filter((name) => name !== 'fly_time' || Number(type) !== 2)
    .map((name) => ({ name, title: allColumns[name][0] || timeTitle, width: allColumns[name][1] }))
}
