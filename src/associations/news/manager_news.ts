/*
 * Gives the news pages of a unit's manager their paths, texts, columns and title limit by the
 * unit's kind, and turns a column into its label. The numbers under columns are the same bits that
 * columnLabels names, so a column added to one needs its entry in the other.
 */
import { publishedText } from '@/news/vexa_common_news_item'
import type { UnitKind } from '../units/unit'

/** The server takes the unit from the session; which of a manager's units is meant, the page says. */
export const managerNews = {
  association: {
    listPath: (page: number) => `ass-manager-news-${page}.html`,
    deletePath: (key: string) => `ass-manager-news-del-${key}.html`,
    releasePath: 'ass-manager-article.html',
    uploadPath: 'ass-manager-image.html',
    listView: 'assoc_manager_news_sub',
    emptyText: '暂无协会资讯',
    columns: [64, 32, 1],
    titleLimit: 50,
  },
  gp: {
    listPath: (page: number) => `gp-manager-news-${page}.html`,
    deletePath: (key: string) => `gp-manager-news-del-${key}.html`,
    releasePath: 'gp-manager-article.html',
    uploadPath: 'gp-manager-image.html',
    listView: 'vexa_gpinformation_sub',
    emptyText: '暂无公棚资讯',
    columns: [1, 32, 64],
    titleLimit: 20,
  },
  club: {
    listPath: (page: number) => `club-manager-news-${page}.html`,
    deletePath: (key: string) => `club-manager-news-del-${key}.html`,
    releasePath: 'club-manager-article.html',
    uploadPath: 'club-manager-image.html',
    listView: 'vexa_clubinformation_sub',
    emptyText: '暂无俱乐部资讯',
    columns: [1, 32, 64],
    titleLimit: 20,
  },
} satisfies Record<UnitKind, unknown>

const columnLabels = [
  [1, '公告'],
  [2, '资讯'],
  [32, '规程'],
  [64, '成绩'],
] as const

/**
 * Tests bits, so the first label in the order of the list wins: 33 holds 1 and 32 and reads 公告. A
 * missing column becomes NaN, which matches no bit and gives an empty text.
 */
export const onGetNewsType = (column?: number) =>
  columnLabels.find(([bit]) => Number(column) & bit)?.[1] ?? ''

/** The age of an article or an application in the managers' lists. */
export const relativeTime = (time?: number | string) => publishedText(time, 'MM-dd hh:mm')
