import { h, type FunctionalComponent } from 'vue'

/** A name in which a number such as "2026-12-2500000" breaks only where a line is too short for it. */
export const RingText: FunctionalComponent<{ text?: string }> = ({ text }) =>
  `${text ?? ''}`
    .split(/(\d+(?:-\d+)+)/)
    .map((part, index) => (index % 2 ? h('span', { style: { display: 'inline-block' } }, part) : part))
RingText.props = ['text']
