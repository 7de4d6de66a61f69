/*
 * Describes the rows of three bird tables and the columns that show them. The column lists build
 * on a common one, so a change to its four columns reaches all three.
 */
import type { SlideColumn } from '@/widgets/lists/slide_table'
import type { InvalidMatching } from '../matching/invalid_names'
import type { EntrantName } from '../matching/matching'

export interface LoftDataRow {
  number: number | string
  user_name: string
  foot_ring?: string
  info?: string
  /** Of the upload or of the collection. */
  g_date?: string
  /** The owner's area. */
  attribution?: string
  speed?: string
}

export interface LoftTableAnswer {
  race_name?: string
  list: LoftDataRow[]
}

export interface MyRowsAnswer {
  invalid?: InvalidMatching[]
  user_list?: EntrantName[]
  collect_list?: LoftDataRow[]
  homing_list?: LoftDataRow[]
}

/**
 * Each `name` is a field of `LoftDataRow`.
 */
const birdColumns: SlideColumn[] = [
  { name: 'number', title: '序号', width: 48 },
  { name: 'user_name', title: '鸽主姓名', width: 80 },
  { name: 'foot_ring', title: '足环号', width: 120 },
  { name: 'info', title: '赛鸽资料', width: 100 },
]

export const handInColumns = [
  ...birdColumns,
  { name: 'g_date', title: '上传时间', width: 148 },
  { name: 'attribution', title: '所属地区', width: 104 },
]
/**
 * The same `g_date` that the hand-in table heads as upload time is the collection time here.
 */
export const basketColumns = [...birdColumns, { name: 'g_date', title: '集鸽时间', width: 148 }]
export const homingColumns = [...basketColumns, { name: 'speed', title: '飞行速度', width: 92 }]
