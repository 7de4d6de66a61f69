import { fireRefreshEvent, GetFromData } from '@/core/from_data'
import { runtime } from '@/runtime'
import { useSending } from '@/widgets/forms/form'

/** Saves what an editor has changed: on the server, in the cached record, on the page that shows it. */
export function useSavingChange() {
  const { sending, send } = useSending()

  async function saveChange<Fields extends Record<string, string>>(
    path: string,
    fields: Fields,
    changeRecord: (fields: Fields) => void,
  ) {
    const reply = await send(path, fields)
    if (!reply.ok) return
    changeRecord(fields)
    fireRefreshEvent(GetFromData())
    runtime.dialogs.toast('修改成功')
    runtime.back()
  }
  return { sending, saveChange }
}
