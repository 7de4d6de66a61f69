/*
 * Puts the rings of a report into lines of text and shows its pages as pictures. Opening asks the
 * server by report number and hands the answer to `showPages`, which either fills the photo viewer
 * or says that there is no report.
 */
import { HTTP_REPORT_URL } from '@/core/settings'
import { askServer } from '@/navigation/openers/common'
import { OpenPhotoSwipeView } from '@/navigation/openers/content'
import { runtime } from '@/runtime'
import { DnaType } from '../products'

export interface DnaReport {
  report_no: string
  type: number | string
  title: string
  image?: string
  /** The tested ring, the parent or the comparison pigeon. */
  flag: string
  /** The child, or the pigeon itself. */
  compare_flag?: string
  relation_name?: string
}

interface ReportPage {
  image: string
  width?: number | string
  height?: number | string
  create_time?: number
}
export interface ReportDetail {
  title?: string
  list?: ReportPage[]
}

export const reportTabs = [
  { id: 'all', label: '全部' },
  { id: 'gender', label: '性别检测' },
  { id: 'dna', label: 'DNA身份证' },
  { id: 'parent', label: '亲子检测' },
  { id: 'personal', label: '个体识别' },
  { id: 'flight', label: '飞行能力' },
] as const
export type ReportTab = (typeof reportTabs)[number]['id']

/**
 * A type 2 report with flag B, `compare_flag` A and relation 父鸽 gives "子代：A" and "父鸽：B": the
 * second field comes first. An unknown type gives just one line, with a blank ring if
 * `compare_flag` is missing.
 */
export function ringLinesOf({ type, flag, compare_flag = '', relation_name = '' }: DnaReport): string[] {
  switch (Number(type)) {
    case DnaType.identity:
    case DnaType.flight:
    case DnaType.sex:
      return [`足环号：${flag}`]
    case DnaType.parentChild:
      return [`子代：${compare_flag}`, `${relation_name}：${flag}`]
    case DnaType.individual:
      return [`本鸽：${compare_flag}`, `比对鸽：${flag}`]
    default:
      return [`本鸽：${compare_flag}`]
  }
}

export const openReport = (number: string) =>
  askServer<ReportDetail>('GET', `genetesting-report-detail-${encodeURIComponent(number)}.html`, showPages)

function showPages({ title, list }: ReportDetail) {
  if (!list?.length) return runtime.dialogs.toast('检测报告不存在')
  // Width and height fall back separately when missing, zero or no number: a page with only a
  // width of 1000 becomes 1000 by 2480.
  const PhotoItems = list.map(({ image, width, height, create_time }) => ({
    src: HTTP_REPORT_URL + image,
    msrc: HTTP_REPORT_URL + image,
    w: Number(width) || 3508,
    h: Number(height) || 2480,
    title,
    time: create_time,
  }))
  OpenPhotoSwipeView({ PhotoItems, OpenIndex: 0 })
}
