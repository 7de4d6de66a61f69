/** A kind of content whose search begins with the history and hot keywords. */
interface Recommended {
  placeholder: string
  /** When nothing is found. */
  tipText: string
  recommendUrl: string
  /** For lots of the auction helper, whose answers hold them in `product`. */
  lotsPath?(page: number): string
}

const helperLots = {
  placeholder: '请输入鸽主名/商品名',
  tipText: '暂无相关商品',
  recommendUrl: 'search-shupingAuction-info.html',
}

export const classifySearchData: Record<string, Recommended | undefined> = {
  goldSubject: {
    placeholder: '请输入专题名称',
    tipText: '暂无相关专题信息',
    recommendUrl: 'search-goldSubject-info.html',
  },
  goldNews: {
    placeholder: '请输入资讯名称',
    tipText: '暂无相关资讯信息',
    recommendUrl: 'search-goldNews-info.html',
  },
  goldDna: {
    placeholder: '请输入足环号/报告名称',
    tipText: '暂无相关基因报告信息',
    recommendUrl: 'search-goldDna-info.html',
  },
  helperFamous: { ...helperLots, lotsPath: (page) => `market-recommend-${page}.html` },
  helperHot: { ...helperLots, lotsPath: (page) => `market-hot-${page}.html` },
}

export interface HotKeywords {
  recommend?: { title?: string }[] | null
}
