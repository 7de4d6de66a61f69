import { fireRefreshEvent, GetFromData } from '@/core/from_data'
import { onShownAgain } from '@/core/in_sight'
import { post } from '@/core/server'
import { runtime } from '@/runtime'
import { useAnswer } from '@/widgets/answers/answer'
import { computed, reactive, ref, shallowRef, watchEffect } from 'vue'
import { Category, rafflePath, shareInfoOf, spendsDraws } from './raffle'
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
  const left = ref(0)
  const isEmpty = ref(false)
  const phase = ref<'ready' | 'asking' | 'playing'>('ready')
  const outcome = shallowRef<RaffleOutcome>()
  /** The server's count may differ, until the record has been read again. */
  let isOutdated = false
  const raffle = useAnswer<RaffleActivity>(rafflePath(key), {
    onAnswer({ surplus_count, number_is_empty }) {
      left.value = Number(surplus_count) || 0
      isEmpty.value = Boolean(number_is_empty)
      isOutdated = false
    },
  })
  onShownAgain(() => phase.value === 'ready' && raffle.load())

  // A restart after a while in the background would take the result away unseen.
  watchEffect(() => (runtime.window.busy = phase.value !== 'ready' || Boolean(outcome.value?.prize)))

  const notice = (title1: string, title2: string) => (outcome.value = { title1, title2 })
  const codes = {
    3601: () => notice('', '抽奖活动暂未开始'),
    3602: () => notice('抽奖活动已结束', '感谢您的关注'),
    3604: () => notice(onUsedUp(), '感谢您的参与'),
  }

  async function start() {
    if (phase.value !== 'ready') return
    phase.value = 'asking'
    try {
      const path = `raffle-draw-${encodeURIComponent(key)}.html`
      const reply = await post<RafflePrize>(path, null, { expect: 'record', codes })
      if (reply.ok) await reveal(reply.data)
      else if (reply.kind !== 'refused') await catchUp()
    } finally {
      phase.value = 'ready'
    }
  }

  async function reveal(prize: RafflePrize) {
    phase.value = 'playing'
    fireRefreshEvent(GetFromData())
    await play(prize)
    const category = Number(prize.category)
    const [title1, title2] =
      category === Category.nothing ? ['很遗憾，您未中奖', '谢谢参与'] : ['恭喜您获得了', prize.name ?? '']
    outcome.value = { title1, title2, prize, shareInfo: shareInfoOf(raffle.data) }
    left.value = Math.max(0, left.value - 1)
    isEmpty.value = !left.value
    isOutdated ||= category === Category.ticket
    if (isOutdated) await raffle.load()
  }

  /** The draw may have been made although its answer is lost. */
  async function catchUp() {
    const before = left.value
    isOutdated = true
    await raffle.load()
    if (left.value < before) fireRefreshEvent(GetFromData())
  }

  const leftText = computed(
    () => `${spendsDraws(raffle.data) ? '剩余抽奖次数：' : '剩余抽奖券数量：'}${left.value}`,
  )
  return reactive({ raffle, left, leftText, isEmpty, phase, outcome, start })
}
