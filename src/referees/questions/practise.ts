/*
 * Defines the questions that referees practise and how they are graded. A question's kind decides
 * how its options are numbered; chosen keys become a sorted text through selectOf, and isRight
 * compares that text with the one made from the answer.
 */
import { plusStorageGetItem } from '@/core/storage'

export type PractiseMode = 'list' | 'random'
export const modeNames: Record<PractiseMode, string> = { list: '顺序练习', random: '随机练习' }

export interface RefereeQuestion {
  name: string
  /** 2 is a choice, anything else true or false. */
  type: number | string
  /** Of a choice: 1 single, anything else multiple. */
  style?: number | string
  option: string[]
  /** True or false counts the options from 1, a choice from 0. */
  answer: number | string | (number | string)[]
}

export interface PractiseList {
  ids: (number | string)[]
  count: number
  share_url?: string
  share_icon?: string
}

export interface PractiseEntry {
  id: number | string
  type?: number
  /** Null until it has been graded. */
  right: boolean | null
  /** The keys of the chosen options, joined by commas. */
  select: string
  content?: RefereeQuestion
}

export interface PractiseRecord {
  RightCount: number
  WrongCount: number
  TotalCount: number
  CurIndex: number
  QuestionsList: PractiseEntry[]
  FromViewId: string
}

/**
 * The values are also the indexes into kindNames, so both must keep the same order.
 */
export const [TRUE_FALSE, SINGLE, MULTIPLE] = [0, 1, 2]
export const kindNames = ['判断题', '单选题', '多选题']
const LETTERS = 'ABCDEFGH'

/**
 * Number lets 2 and "2" count alike. A choice without a style becomes MULTIPLE.
 */
export const kindOf = ({ type, style }: RefereeQuestion) =>
  Number(type) !== 2 ? TRUE_FALSE : Number(style) === 1 ? SINGLE : MULTIPLE

/**
 * The keys follow the numbering of the answers: the second option has key 2 in true or false, but
 * key 1 and the letter B in a choice.
 */
export const optionsOf = (question: RefereeQuestion) =>
  question.option.map((text, index) =>
    kindOf(question) === TRUE_FALSE
      ? { key: index + 1, text }
      : { key: index, text: `${LETTERS[index]}、${text}` },
  )

/**
 * Sorts as numbers, since texts would put 10 before 2. The map makes a copy, so the caller's list
 * keeps its order.
 */
const ascending = (keys: (number | string)[]) => keys.map(Number).sort((one, other) => one - other)

export const rightKeys = ({ answer }: RefereeQuestion) => ascending([answer].flat())
export const selectOf = (keys: number[]) => ascending(keys).join(',')
/**
 * Expects select in the form that selectOf gives: "2,0" would not match "0,2".
 */
export const isRight = (question: RefereeQuestion, select: string) => select === selectOf(rightKeys(question))

export function standardAnswer(question: RefereeQuestion) {
  if (kindOf(question) === TRUE_FALSE) return Number(question.answer) === 1 ? '正确' : '错误'
  return rightKeys(question)
    .map((key) => LETTERS[key])
    .join('、')
}

export const movesOnByItself = () => plusStorageGetItem('QuestionsPractiseAuto') === '1'
