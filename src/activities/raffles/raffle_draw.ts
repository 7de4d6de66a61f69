import { endDoubt, isInDoubt } from '@/core/doubts'
import { localTimeStamp } from '@/core/format'
import { fireRefreshEvent, GetFromData } from '@/core/from_data'
import { get, post, type RequestOptions } from '@/core/server'
import { plusStorageGetItem, plusStorageSetItem } from '@/core/storage'
import { runtime } from '@/runtime'
import { useAnswer } from '@/widgets/answers/answer'
import { computed, reactive, ref, shallowRef, watchEffect } from 'vue'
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

const MINUTE = 60
/** The key of the last prize that the user has been told of. */
const SEEN = 'SeenRafflePrize'

/** The draws of one raffle, one at a time. The server decides each; none is ever sent again unasked. */
export function useRaffleDraw(key: string, { play, onUsedUp }: DrawScreen) {
  const path = `raffle-draw-${encodeURIComponent(key)}.html`
  const left = ref(0)
  const isEmpty = ref(false)
  const phase = ref<'ready' | 'asking' | 'playing'>('ready')
  const outcome = shallowRef<RaffleOutcome>()
  const raffle = useAnswer<RaffleActivity>(rafflePath(key), {
    onAnswer(record) {
      count(record)
      if (lost) void findLost(lost, { silent: true })
    },
  })
  /** A draw whose answer got lost: since when, and how many were left before it. */
  let lost: { since: number; before: number } | undefined
  if (isInDoubt(path)) lost = { since: localTimeStamp() - 10 * MINUTE, before: Infinity }

  // A restart after a while in the background would take the result away unseen.
  watchEffect(() => (runtime.window.busy = phase.value !== 'ready' || Boolean(outcome.value?.prize)))

  const notice = (title1: string, title2: string) => (outcome.value = { title1, title2 })
  const codes = {
    3601: () => notice('', '抽奖活动暂未开始'),
    3602: () => notice('抽奖活动已结束', '感谢您的关注'),
    3604: () => notice(onUsedUp(), '感谢您的参与'),
  }

  function count({ surplus_count, number_is_empty }: RaffleActivity) {
    left.value = Number(surplus_count) || 0
    isEmpty.value = Boolean(number_is_empty)
  }

  async function start() {
    if (phase.value !== 'ready') return
    phase.value = 'asking'
    try {
      if (lost && !(await findLost(lost))) return
      // The phone's clock may be ahead of the server's.
      const sent = { since: localTimeStamp() - MINUTE, before: left.value }
      const reply = await post<RafflePrize>(path, null, { expect: 'record', codes })
      if (reply.ok) await reveal(reply.data, sent.before - 1)
      else if (reply.kind !== 'refused') lost = sent
      // The server's count may differ.
      else if (reply.code === 3604) await raffle.load()
    } finally {
      phase.value = 'ready'
    }
  }

  async function reveal(prize: RafflePrize, rest: number) {
    phase.value = 'playing'
    fireRefreshEvent(GetFromData())
    await play(prize)
    show(prize)
    left.value = Math.max(0, rest)
    isEmpty.value = !left.value
    if (Number(prize.category) === Category.ticket) await raffle.load()
  }

  function show(prize: RafflePrize) {
    if (prize.prize_key) plusStorageSetItem(SEEN, prize.prize_key)
    const [title1, title2] =
      Number(prize.category) === Category.nothing
        ? ['很遗憾，您未中奖', '谢谢参与']
        : ['恭喜您获得了', prize.name ?? '']
    outcome.value = { title1, title2, prize, shareInfo: shareInfoOf(raffle.data) }
  }

  /** The draw may have been made, and have won something. Gives whether the next one may follow. */
  async function findLost(draw: NonNullable<typeof lost>, options?: RequestOptions) {
    const now = await get<RaffleActivity>(rafflePath(key), { ...options, expect: 'record' })
    if (!now.ok) return false
    const form = { ...options, expect: 'list', changes: false } as const
    const prizes = await post<ListedPrize[]>('my-prize-1.html', { key }, form)
    if (!prizes.ok) return false
    // It may have been found meanwhile, and another one made.
    if (lost !== draw) return !outcome.value
    lost = undefined
    endDoubt(path)
    count(now.data)
    const [newest] = prizes.data
    const isNews = newest && newest.time > draw.since && newest.key !== plusStorageGetItem(SEEN)
    // A ticket that was won has taken the place of the one that was spent.
    if (isNews || left.value < draw.before) fireRefreshEvent(GetFromData())
    if (isNews) show(wonPrizeOf(newest))
    return !isNews
  }

  const leftText = computed(
    () => `${spendsDraws(raffle.data) ? '剩余抽奖次数：' : '剩余抽奖券数量：'}${left.value}`,
  )
  return reactive({ raffle, left, leftText, isEmpty, phase, outcome, start })
}
