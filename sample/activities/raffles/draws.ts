/*
 * Describes a raffle to the app, makes its draws and serves a web page naming what can be won. A
 * draw passes the date checks and leftOf, is paid for with a granted draw or a ticket, and then
 * takePrize picks by weight from the remaining stock and givePrize records a win. Stock counts and
 * queued prizes sit in urnOf and are shared by the users of a sample, while granted draws are
 * counted per user in drawsMadeBy.
 */
import type { RaffleActivity, RafflePrize } from '../../../src/activities/raffles/raffle'
import type { User } from '../../account/users'
import { Failure, kept, keptForUser, type Feature } from '../../feature'
import { htmlPage } from '../../html'
import { found, seeded } from '../../kit'
import type { Sample } from '../../sample'
import { picture } from '../../world'
import { rafflePlanOf, type PlannedPrize, type RafflePlan } from './plans'
import { givePrize } from './prizes'
import { giveRaffleTicket, spendRaffleTicket, usableRaffleTicketsOf } from './tickets'

const urnOf = kept(() => ({
  chance: seeded('raffle'),
  fixed: [] as string[],
  given: new Map<string, number>(),
}))
const drawsMadeBy = keptForUser((): Record<string, number> => ({}))

/** The next draws bring the prizes of these names, while they are in stock. */
export const fixNextPrizes = (sample: Sample, ...names: string[]) => void urnOf(sample).fixed.push(...names)

const leftOf = (sample: Sample, user: User, { key, draws }: RafflePlan) =>
  draws ? draws - (drawsMadeBy(user)[key] ?? 0) : usableRaffleTicketsOf(sample, user, key).length

function takePrize(sample: Sample, plan: RafflePlan) {
  const { chance, fixed, given } = urnOf(sample)
  // Counted per raffle and prize name across users, so the same goods in another raffle have a
  // separate stock.
  const countOf = ({ name }: PlannedPrize) => given.get(plan.key + name) ?? 0
  const inStock = plan.prizes.filter((prize) => countOf(prize) < prize.stock)
  // The reels have no blank: they lose by stopping on different prizes.
  const blank = plan.mode === 3 ? 24 : 0
  // The weights of 'tiger' sum to 76, and 24 of blank make 100. A lot of 30 falls to 26, 12 and
  // then -2, so the third prize wins; a lot of 76 or more passes every prize and loses. A sold-out
  // prize leaves the sum, which raises the odds of the rest.
  let lot = chance.next() * inStock.reduce((sum, { weight }) => sum + weight, blank)
  const wanted = fixed.shift()
  // A queued name overrides the lot. It is used up even when that prize is out of stock, and the
  // draw then loses.
  const prize = inStock.find(({ name, weight }) => (wanted ? name === wanted : (lot -= weight) < 0))
  if (prize) given.set(plan.key + prize.name, countOf(prize) + 1)
  // Turntables answer a loss with their blank sector; the reels have none, so the result is
  // undefined.
  return prize ?? plan.prizes.find(({ category }) => !category)
}

export default {
  routes: {
    'GET raffle-{key}.html': ({ sample, session, keys, origins }): RaffleActivity => {
      const plan = found(rafflePlanOf(keys.key), 3600)
      const user = sample.findUser(session.account)
      const left = user ? leftOf(sample, user, plan) : 0
      const part = (name: string) => `/raffle/${plan.key}/${name}.svg`
      return {
        introduce: plan.introduced ? 1 : 2,
        mode: plan.mode,
        condition: plan.draws ? 2 : 1,
        surplus_count: left,
        number_is_empty: !left,
        number_color: '#ffe9b0',
        prize_number: plan.prizes.length,
        turntable_background: part('ground'),
        turntable_prize_image: part('wheel'),
        pointer_image: part('pointer'),
        receive_pointer_image: part('receive'),
        image_info: { turntable_prize_image: { width: 700, height: 700, top: 360 } },
        slotmachine_icon: part('strip'),
        background: part('introduction'),
        button: part('start'),
        share_title: plan.name,
        share_url: `${origins.web}/wap/raffle-${plan.key}.html`,
        share_image: picture('menu', 'gift'),
        share_desc: '我在Vexa协会中奖啦，你也来试试手气',
      }
    },

    'POST raffle-draw-{key}.html': ({ sample, user, keys }): RafflePrize => {
      const plan = found(rafflePlanOf(keys.key), 3600)
      if (sample.clock.now() < plan.start) throw new Failure(3601)
      if (sample.clock.now() > plan.end) throw new Failure(3602)
      if (leftOf(sample, user, plan) < 1) throw new Failure(3604)
      // The failures above come first, so a refused draw costs nothing.
      if (plan.draws) drawsMadeBy(user)[plan.key] = (drawsMadeBy(user)[plan.key] ?? 0) + 1
      else spendRaffleTicket(sample, user, plan.key)

      const prize = takePrize(sample, plan)
      if (!prize) return { category: 0 }
      const { name, category, express } = prize
      const index = plan.prizes.indexOf(prize)
      // The blank stands twice on the turntable as one object, so indexOf gives the first: 3 of 8
      // sectors, or 135 degrees. Reels take the bare index.
      const position = plan.mode === 1 ? (index * 360) / plan.prizes.length : index
      if (!category) return { category, position }
      // A raffle of granted draws takes no tickets: one that is won there is for the wheel.
      const prize_key = givePrize(sample, user, prize, plan.name, plan.key, plan.draws ? 'wheel' : plan.key)
      return { category, position, name, express, prize_key, raffle_key: plan.key }
    },
  },

  web: {
    'raffle-{key}.html': ({ keys }) => {
      const { name, prizes } = found(rafflePlanOf(keys.key), 3600)
      const names = prizes.filter(({ category }) => category).map((prize) => prize.name)
      return htmlPage(name, `<h1>${name}</h1><p>${names.join('、')}等你来拿，打开Vexa协会即可参与。</p>`)
    },
  },

  scenes: {
    抽奖: {
      raffleTickets: {
        label: '获得转盘和摇摇乐抽奖券各一张',
        play(sample, user) {
          if (!user) return '请先登录'
          for (const raffle of ['wheel', 'tiger']) giveRaffleTicket(sample, user, raffle)
        },
      },
      nextPrizeIsShipped: {
        label: '下次抽中：邮寄的奖品',
        // The name must equal one in the plan, or the queued draw loses. These goods have
        // `express`, so the win waits for an address.
        play: (sample) => fixNextPrizes(sample, '比赛混合粮'),
      },
      nextPrizeIsOnSite: {
        label: '下次抽中：现场领的奖品',
        play: (sample) => fixNextPrizes(sample, '纪念足环'),
      },
    },
  },
} satisfies Feature
