/** The name of each kind of content that can be searched. */
export const searchType: Record<string, string> = {
  red: 'Vexa协通知',
  association: '协会',
  gp: '公棚',
  club: '俱乐部',
  race: '赛事',
  product: '商品',
  subject: '拍卖专题',
  fameSubject: '拍卖专题',
  auction: '拍卖商品',
  news: '资讯',
  seller: '商家 ',
  exhibition: '名鸽展示',
  'league-gp': '参赛公棚',
  'springleague-gp': '参赛公棚',
  notice: '资讯',
  rule: '规程',
  score: '成绩',
  pigeon: '铭鸽',
  people: '名人',
  goldSubject: '澜宸专题',
  goldNews: '澜宸资讯',
  goldDna: '澜宸基因',
}

/** What the global search looks for when its opener names nothing. */
export const defaultKinds = Object.fromEntries(
  ['red', 'association', 'gp', 'club', 'race', 'news'].map((kind) => [kind, searchType[kind]!]),
)
