import { doubtsAbout, endDoubt, isInDoubt, startDoubt } from '@/core/doubts'
import { fireRefreshEvent, GetFromData } from '@/core/from_data'
import * as Code from '@/core/result_codes'
import { post, type RequestOptions } from '@/core/server'
import { runtime } from '@/runtime'
import { useAnswer } from '@/widgets/answers/answer'
import { computed, reactive, ref, shallowRef, watch, watchEffect } from 'vue'
import type { ListedPrize } from './prizes'
import { Category, rafflePath, shareInfoOf, spendsDraws, wonPrizeOf } from './raffle'
import type { RaffleActivity, RafflePrize, RaffleShareInfo } from './raffle'

/** What the overlay shows: a draw's result, or without a prize a notice. */
export interface RaffleOutcome {
  title1: string
  title2: string
  prize?: RafflePrize
  shareInfo?: RaffleShareInfo
}

interface DrawScreen {
  /** Ends when the wheel or the reels stand on the prize. */
  play(prize: RafflePrize): Promise<unknown>
  /** The server has nothing left to draw with; gives the notice's first title. */
  onUsedUp(): string
}

/** The draws of one raffle, one at a time. The server decides each; none is ever sent again unasked. */
export function useRaffleDraw(key: string, { play, onUsedUp }: DrawScreen) {
  const path = `raffle-draw-${encodeURIComponent(key)}.html`
  /** In doubt from the draw until it has been shown, also when the page is left meanwhile. */
  const result = `raffle result ${key}`
  const left = ref(0)
  const isEmpty = ref(false)
  const phase = ref<'ready' | 'asking' | 'playing'>('ready')
  const outcome = shallowRef<RaffleOutcome>()
  const raffle = useAnswer<RaffleActivity>(rafflePath(key), {
    onAnswer(record) {
      count(record)
      if (phase.value === 'ready') void readPrizes({ silent: true })
    },
  })
  /** The keys of the prizes that the user has been told of. */
  let told: string[] | undefined

  // A restart after a while in the background would take the result away unseen.
  watchEffect(() => (runtime.window.busy = phase.value !== 'ready' || Boolean(outcome.value?.prize)))
  // Another draw that was left may have won, too.
  watch(outcome, (shown) => void (shown ?? (isInDoubt(result) && readPrizes({ silent: true }))))

  const notice = (title1: string, title2: string) => (outcome.value = { title1, title2 })
  const codes = {
    [Code.raffleNotBegun]: () => notice('', '抽奖活动暂未开始'),
    [Code.raffleOver]: () => notice('抽奖活动已结束', '感谢您的关注'),
    [Code.noDrawLeft]: () => notice(onUsedUp(), '感谢您的参与'),
  }

  function count({ surplus_count, number_is_empty }: RaffleActivity) {
    left.value = Number(surplus_count) || 0
    isEmpty.value = Boolean(number_is_empty)
  }

  async function start() {
    if (phase.value !== 'ready') return
    phase.value = 'asking'
    try {
      // A draw that is still in doubt may have changed the count, too.
      if (isInDoubt(result) && !(await raffle.load())) return
      if ((!told || isInDoubt(result)) && !(await readPrizes())) return
      const rest = left.value - 1
      const isOnly = !isInDoubt(result)
      startDoubt(result, '', told)
      const reply = await post<RafflePrize>(path, null, { expect: 'record', codes })
      if (reply.ok) await reveal(reply.data, rest, isOnly)
      else if (isOnly && reply.kind === 'refused') endDoubt(result)
      // The server's count may differ.
      if (reply.code === Code.noDrawLeft) await raffle.renew()
    } finally {
      phase.value = 'ready'
    }
  }

  async function reveal(prize: RafflePrize, rest: number, isOnly: boolean) {
    phase.value = 'playing'
    fireRefreshEvent(GetFromData())
    await play(prize)
    show(prize, isOnly)
    left.value = Math.max(0, rest)
    isEmpty.value = !left.value
    if (Number(prize.category) === Category.ticket) await raffle.renew()
  }

  function show(prize: RafflePrize, isOnly = false) {
    if (prize.prize_key) told?.push(prize.prize_key)
    if (isOnly) endDoubt(result)
    else startDoubt(result, '', told)
    const [title1, title2] =
      Number(prize.category) === Category.nothing
        ? ['很遗憾，您未中奖', '谢谢参与']
        : ['恭喜您获得了', prize.name ?? '']
    outcome.value = { title1, title2, prize, shareInfo: shareInfoOf(raffle.data) }
  }

  /** Shows what an earlier draw has won, if the user hasn't seen it. Gives whether the next one may follow. */
  async function readPrizes(options?: RequestOptions) {
    const form = { ...options, expect: 'list', changes: false } as const
    const prizes = await post<ListedPrize[]>('my-prize-1.html', { key }, form)
    // A draw that has begun meanwhile reads them itself.
    if (!prizes.ok || (options?.silent && (phase.value !== 'ready' || outcome.value))) return false
    const before = doubtsAbout(result)[0]?.before
    const won = before && prizes.data.find((prize) => !before.includes(prize.key))
    told = won ? before : prizes.data.map((prize) => prize.key)
    if (won) show(wonPrizeOf(won))
    // What is still under way may win later.
    else if (!isInDoubt(path)) endDoubt(result)
    return !won
  }

  const leftText = computed(
    () => `${spendsDraws(raffle.data) ? '剩余抽奖次数：' : '剩余抽奖券数量：'}${left.value}`,
  )
  return reactive({ raffle, left, leftText, isEmpty, phase, outcome, start })
}
