import { h, type FunctionalComponent } from 'vue'

/** Every second part is a number such as "2026-12-2500000". */
export const ringParts = (text: string) => text.split(/(\d+(?:-\d+)+)/)

/** Splits such numbers behind their hyphens. Every part but the first is drawn with the class `joined`. */
export const joinedParts = (text: string) => text.replace(/(\d-)(?=\d)/g, '$1\0').split('\0')

/** A name in which such a number breaks only where a line is too short for it. */
export const RingText: FunctionalComponent<{ text?: string }> = ({ text }) =>
  joinedParts(`${text ?? ''}`).map((part, index) => (index ? h('span', { class: 'joined' }, part) : part))
RingText.props = ['text']
