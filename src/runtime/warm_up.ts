import { Button, Cell, Field, Icon, Loading, Swipe, SwipeItem } from 'vant'
import { createApp, h } from 'vue'

// The first drawing in a document costs far more than any later one: a spare frame has it behind it.
const place = document.body.appendChild(document.createElement('div'))
const app = createApp(() => [
  h('header', [h(Icon, { name: 'arrow-left' }), h('h1', '协会')]),
  h(Cell, { title: '协会', isLink: true }),
  h(Field, { modelValue: '', placeholder: '协会' }),
  h(Button, { text: '协会' }),
  h(Loading),
  h(Swipe, () => h(SwipeItem, () => h('img', { alt: '' }))),
])
app.mount(place)
place.getBoundingClientRect()
app.unmount()
place.remove()
