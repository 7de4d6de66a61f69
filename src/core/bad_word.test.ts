/*
 * Checks which texts are refused, how a refusal quotes them, and when the stored patterns are
 * used. One character between two of a word's own doesn't hide it, but two do.
 */
import { phone, runtime } from '../../tests/phone'
import { beforeEach, expect, test } from 'vitest'
import { checkBadWord, getBadWordCount, getBadWordJsonDatas, illegalText } from './bad_word'

beforeEach(phone.reset)

test.each(['王八蛋', '你这王 八-蛋', 'FUCK', 'f.u.c.k', '😀'])('%s is refused', (text) => {
  expect(checkBadWord(text)).toBe(false)
})

// What breeders write must not match by accident.
test.each([
  '',
  '王..八蛋',
  '🚀',
  '詹森系麻花雌，杂交一代，病毒品系检测合格',
  '他妈妈的鸽子尾巴很好看',
  '本协会特色情怀，香港独家赛线',
  '平台独立公棚，请办理证书并吸收毒素',
  '性格交流会，路口交通管制',
  '宣传促销，传统销售，支援交流，时时精彩',
  '白鸽痴迷者，现代孕育，预约礼炮，一夜情况良好',
  '严禁利用赛鸽赌博，违者取消会员资格',
])('%s passes', (text) => {
  expect(checkBadWord(text)).toBe(true)
})

test('a refusal names the word as it was typed', () => {
  expect(illegalText('短信内容', '你这王 八-蛋')).toBe('短信内容含有非法字符“王 八-蛋”')
  expect(illegalText('昵称', '飞#鸽')).toBe('昵称含有非法字符“#”')
})

test('the patterns are built anew for a new version of the list only', () => {
  // This call also stores the patterns with their version, so the list put in below is taken as
  // current.
  expect(Object.keys(getBadWordJsonDatas())).toHaveLength(getBadWordCount())
  runtime.storage.setItem('RegexpBadWord', '{"0":"旧(.)?词"}')
  expect(checkBadWord('旧词')).toBe(false)
  // Another version makes the next check build the patterns from the words again.
  runtime.storage.setItem('BadWordVersion', '0')
  expect(checkBadWord('旧词')).toBe(true)
})
