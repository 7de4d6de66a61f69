/*
 * Lets the buyer pick the gifts that come with one item of the order under confirmation. The
 * answer fills `rows`, which the page then edits through `isChosen`, `step` and `isWaived`;
 * `chosen` and `allowed` follow from them. `save` compares those two, sends the picked counts, and
 * hands the returned order to the page that asked before it closes the window. `older` changes
 * only the wording and the hints.
 */
import type { Figure } from '@/core/format'
import { fireRefreshEvent, type FromData } from '@/core/from_data'
import { runtime } from '@/runtime'
import { useAnswer } from '@/widgets/answers/answer'
import { confirm } from '@/widgets/dialogs/confirm'
import { useSending } from '@/widgets/forms/form'
import { computed, reactive, ref } from 'vue'
import { isConfirmOrder, type ConfirmOrder } from './confirm_order'

export interface GiftChoiceList {
  /** `num` is what has been chosen of each. */
  list?: { key: string; name: string; icon?: string; surplus: Figure; num?: Figure }[] | null
  all_num: Figure
  select_num?: Figure
  /** The user takes fewer than are allowed. */
  status?: boolean | number
}

export type GiftRow = NonNullable<GiftChoiceList['list']>[number] & { isChosen: boolean; count: number }

export function useGiftChoice(goodsKey: string, from: FromData | null | undefined, older: boolean) {
  const key = encodeURIComponent(goodsKey)
  const rows = ref<GiftRow[]>([])
  const isWaived = ref(false)
  const { sending, send } = useSending()

  const answer = useAnswer<GiftChoiceList>(`trade-gift-get-${key}.html`, {
    method: 'POST',
    once: true,
    onAnswer({ list, status }) {
      // A gift not chosen before starts unticked but with a count of 1, so that ticking it picks
      // one. A `num` of "2" gives a ticked row with 2.
      rows.value = (list ?? []).map((gift) => ({
        ...gift,
        isChosen: Number(gift.num) > 0,
        count: Number(gift.num) || 1,
      }))
      isWaived.value = Boolean(status)
    },
  })
  const picked = computed(() => rows.value.filter(({ isChosen }) => isChosen))
  // Only ticked rows count; the count of an unticked one is kept but adds nothing.
  const chosen = computed(() => picked.value.reduce((sum, { count }) => sum + count, 0))
  const allowed = computed(() => Number(answer.data?.all_num ?? 0))

  function step(row: GiftRow, by: number) {
    const count = row.count + by
    // The surplus limits only steps upwards. With a surplus of 3, going from 3 to 4 is refused,
    // but a count of 5 may still go down to 4. Below 1 nothing goes; to drop a gift, the row is
    // unticked.
    if (count >= 1 && (by < 0 || count <= Number(row.surplus))) row.count = count
    else if (older) runtime.dialogs.toast(by < 0 ? '选择的数量必须大于0' : '选择的数量不能大于剩余数')
  }

  async function save() {
    // With 3 allowed, 4 are always refused, and 2 pass only when the user has waived the rest. The
    // dialog's answer isn't used: either button leaves the choice as it was.
    if (chosen.value > allowed.value || (chosen.value < allowed.value && !isWaived.value))
      return void confirm({
        ConfirmTipText: `您可以选择${allowed.value}件赠品，当前已选择${chosen.value}件赠品，数量不符，请重新选择`,
        ...(older ? { buttons: ['', '确认'] } : { Title: '提交失败', buttons: ['取消', '重新选择'] }),
      })
    const num = Object.fromEntries(picked.value.map(({ key, count }) => [key, count]))
    const body = { status: Number(isWaived.value), num }
    const options = { expect: isConfirmOrder, changes: false }
    const reply = await send<ConfirmOrder>(`trade-gift-save-${key}.html`, body, options)
    // After a failure the window stays open with the choice intact, and no event is fired.
    if (!reply.ok) return
    fireRefreshEvent(from, reply.data)
    setTimeout(() => runtime.window.close('fade-out', 150), 200)
  }

  return reactive({ answer, rows, isWaived, chosen, allowed, sending, step, save })
}
