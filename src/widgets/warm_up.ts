/*
 * Sends one small request, then mounts a throwaway app of common widgets, has it laid out and
 * removes it again. From mounting to removal it runs without a break, so the browser gets no
 * chance to paint it.
 */
import { exchange } from '@/core/exchange'
import { fitToPhone } from '@/core/page'
import { Button, Cell, Field, List, Loading, Swipe, SwipeItem } from 'vant'
import { createApp, h, reactive, ref, watch } from 'vue'
import AnswerView from './answers/AnswerView.vue'
import AfterPaint from './layout/AfterPaint.vue'
import TitleBar from './layout/TitleBar.vue'
import RefreshContainer from './lists/RefreshContainer.vue'

// The first drawing in a document costs far more than any later one, and so does the first request: a spare frame has
// them behind it.
void exchange(URL.createObjectURL(new Blob(['{"code":0}'])), { polls: true })
fitToPhone()
const text = ref('协会')
/**
 * Four sizes in two looks make eight paragraphs, each with Chinese characters and a digit, in
 * plain and in bold.
 */
const texts = () =>
  ['title', 'text', 'small', 'tiny'].flatMap((size) =>
    ['', 'number'].map((look) =>
      h('p', { class: look, style: { fontSize: `var(--size-${size})` } }, [
        `${text.value}1`,
        h('b', '协会1'),
      ]),
    ),
  )
const answer = reactive({ data: {}, loaded: true })
const place = document.body.appendChild(document.createElement('div'))
const app = createApp({
  setup() {
    watch(text, () => {})
    return () => [
      h(TitleBar, { fade: true }, () => h('h1', text.value)),
      h(RefreshContainer, () => h(List, { finished: true }, texts)),
      h(Cell, { title: '协会', isLink: true }),
      h(Field, { modelValue: '', placeholder: '协会' }),
      h(Button, { text: '协会' }),
      h(Loading),
      h(AnswerView as any, { answer }, () => h('p')),
      h(AfterPaint),
      h(Swipe, () => h(SwipeItem, () => h('img', { alt: '' }))),
    ]
  },
})
app.mount(place)
// Reading the box forces style and layout at once; otherwise the app would be gone before the
// browser worked out either.
place.getBoundingClientRect()
app.unmount()
place.remove()
