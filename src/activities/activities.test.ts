import { expect, test } from 'vitest'
import { joinText, myResultOf, resultLines, type GuessActivity } from './guesses/guess'
import { angleOf, rnd, turnTo } from './lucky/lucky_wheel'

test('counts from ten thousand show as thousands', () => {
  expect([undefined, 9999, 10000, 10999].map(joinText)).toEqual(['0', '9999', '10k+', '10k+'])
})

test.each([
  [1, ['竞猜1猜中啦！ 获得奖励【鸽粮】，请联系客服。', '竞猜2未猜中。很遗憾，未能获奖。']],
  [2, ['未全部猜中。很遗憾，未能获奖。']],
])('a guess of type %i has its own result lines', (type, lines) => {
  const guess: GuessActivity = {
    info: { unique_key: 'a', title: '', status: 4, type },
    project: {
      single: [{ id: 1, option: [{ number: 1, name: '雄', is_true: 1 }] }, { id: 2 }],
      combination: [{ id: 3 }],
    },
    record: [
      { project_id: 1, status: 1, reward_type: 4, reward_detail: '鸽粮', reward_target: '请联系客服' },
      { project_id: 2, status: 1 },
    ],
  }
  expect(resultLines(guess).map(({ text }) => text)).toEqual(lines)
})

test.each([
  [{ bReward: false, reward_type: 1, reward_detail: '5元', type: 1 }, '--'],
  [{ bReward: true, reward_type: 1, reward_detail: '5元', type: 2 }, '全猜中啦'],
  [{ bReward: true, reward_type: 1, type: 1 }, '未中奖'],
])('my guess %j reads %s', (guess, result) => {
  expect(myResultOf({ unique_key: 'a', title: '', time: 0, ...guess }).result).toBe(result)
})

test('the points wheel draws by its chances, and stops on what it has drawn', () => {
  expect([0, 0.499, 0.5, 0.999].map((chance) => rnd(() => chance))).toEqual([0, 0, 1, 1])
  for (const sector of [0, 1, 7]) expect((angleOf(sector) + turnTo(sector)) % 360).toBe(0)
})
