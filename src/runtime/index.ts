import type { Runtime } from './types'

export type * from './types'

declare global {
  interface HTMLIFrameElement {
    runtime?: Runtime
  }
}

const frame = window.frameElement as HTMLIFrameElement | null

// A page opened on its own goes into a phone.
if (!frame?.runtime) location.replace(`/#${location.pathname.replace(/^\/pages\/|\.html$/g, '')}`)

export const runtime = frame?.runtime as Runtime
