import { VexaPlugin } from '@/navigation/plugin_vexa'
import { runtime } from '@/runtime'
import { toValue, watchEffect, type MaybeRefOrGetter } from 'vue'

export type Skin = 'light' | 'dark'

export const DARK_GROUND = '#262938'

export function onChangeSkin(skin: Skin) {
  runtime.device.setStatusBarStyle(skin === 'light' ? 'dark' : 'light')
  VexaPlugin.SetNavigationBarColor(skin === 'light' ? '#ffffff' : '#1F1F1F')
}

/** The phone's bars follow the skin, also after another page has coloured them. */
export function useSkin(skin: MaybeRefOrGetter<Skin>) {
  const apply = () => onChangeSkin(toValue(skin))
  watchEffect(apply)
  runtime.on('WindowOnTop', apply)
}

/** For the window around a feed. */
export function darkWindow() {
  document.body.style.background = DARK_GROUND
  onChangeSkin('dark')
  runtime.onClose(() => onChangeSkin('light'))
}
