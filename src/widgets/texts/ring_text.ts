import { h, type FunctionalComponent } from 'vue'

/** Every second part is a number such as "2026-12-2500000". */
export const ringParts = (text: string) => text.split(/(\d+(?:-\d+)+)/)

/** A name in which such a number breaks only where a line is too short for it. */
export const RingText: FunctionalComponent<{ text?: string }> = ({ text }) =>
  ringParts(`${text ?? ''}`).map((part, index) =>
    index % 2 ? h('span', { style: { display: 'inline-block' } }, part) : part,
  )
RingText.props = ['text']
