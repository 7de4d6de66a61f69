import { plusStorageGetItem, plusStorageSetItem } from './storage'
import { emojiIn, punctuationIn } from './validators'

/** Raise it with every change of the list. */
const version = 3

/** A word is also found with one other character between two of its own: mind what that matches by accident. */
const words = [
  // Insults
  '傻逼',
  '傻屄',
  '煞笔',
  '操你妈',
  '艹你妈',
  '草泥马',
  '你妈逼',
  '妈了个逼',
  '狗娘养',
  '狗杂种',
  '王八蛋',
  '龟孙子',
  '婊子',
  '贱人',
  '人渣',
  '死全家',
  '全家死光',
  'fuck',
  // Pornography
  '色情片',
  '色情网',
  '色情服务',
  '成人电影',
  '黄色网站',
  '裸聊',
  '卖淫',
  '嫖娼',
  '强奸',
  '轮奸',
  '迷奸',
  '淫荡',
  // Gambling
  '赌球',
  '赌马',
  '网上赌场',
  '六合彩',
  '地下彩票',
  '博彩平台',
  // Drugs and weapons
  '冰毒',
  '海洛因',
  '可卡因',
  '摇头丸',
  '贩毒',
  '迷魂药',
  '枪支弹药',
  '出售枪支',
  '雷管炸药',
  // Fraud
  '代开发票',
  '假发票',
  '办假证',
  '假钞',
  '信用卡套现',
  '刷单兼职',
  '日赚千元',
  '裸贷',
]

const patternOf = (word: string) =>
  [...word].map((character) => character.replace(/[\\^$.*+?()[\]{}|/]/, '\\$&')).join('(.)?')

export const getBadWordCount = () => words.length

/** The patterns by their word's position, built once for each version of the list. */
export function getBadWordJsonDatas(): Record<string, string> {
  const stored = plusStorageGetItem('RegexpBadWord')
  if (stored && Number(plusStorageGetItem('BadWordVersion')) === version) return JSON.parse(stored)
  const patterns = Object.fromEntries(words.map((word, index) => [index, patternOf(word)]))
  plusStorageSetItem('RegexpBadWord', JSON.stringify(patterns))
  plusStorageSetItem('BadWordVersion', `${version}`)
  return patterns
}

/** The first emoji or banned word, as the text has it. */
const badWordIn = (text: string) =>
  emojiIn(text) ??
  Object.values(getBadWordJsonDatas())
    .map((pattern) => new RegExp(pattern, 'iu').exec(text)?.[0])
    .find(Boolean)

/** Whether the text is clean: no emoji and no banned word. */
export const checkBadWord = (text: string) => !badWordIn(text)

/** What the user reads of a text that isn't clean, or has punctuation where none may be. */
export const illegalText = (name: string, text: string) =>
  `${name}含有非法字符“${badWordIn(text) ?? punctuationIn(text)}”`
