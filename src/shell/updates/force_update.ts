import { runtime } from '@/runtime'
import { createApp } from 'vue'
import ForceUpdate from './ForceUpdate.vue'

/** Covers the page until the app has been replaced from the store; the page around it covers itself as well. */
export function CreatreForceUpdateView(local: string, server: string, content: string, url: string) {
  document.getElementById('app')!.inert = true
  const host = document.body.appendChild(document.createElement('div'))
  createApp(ForceUpdate, { local, server, content, url }).mount(host)
  runtime.window.parent?.fire('ShowVersionUpdateView')
}
