/** iOS keeps its keyboard open after a tap on what takes no focus. */
export function leaveField({ target }: Event) {
  const field = document.activeElement
  if (field?.matches('input, textarea') && !(target as Element).closest('.van-field'))
    (field as HTMLElement).blur()
}
