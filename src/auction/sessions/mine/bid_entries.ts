import { post } from '@/core/server'
import { confirm } from '@/widgets/dialogs/confirm'

/** Takes a lot off the user's lists, after a question; the bid stands. Tells whether it is gone. */
export async function deleteBidEntry(key: string) {
  const index = await confirm({
    ShowClose: false,
    ConfirmTipText: '<p>是否确定删除此参拍信息？</p><p>（注意：删除此信息不代表取消出价）</p>',
    buttons: ['取消', '确定'],
  })
  return index === 1 && (await post(`my-auction-${encodeURIComponent(key)}-del.html`)).ok
}
