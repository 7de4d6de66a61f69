import { rootWindow } from '@/core/windows'

/** The same page of an earlier round of corrections may still lie below, and must not come up in the new one's place. */
export const nextWindow = () => ({ id: `${rootWindow().id}_next` })
