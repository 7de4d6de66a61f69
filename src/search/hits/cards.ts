/** The cards of other features. A page of results loads only those that it draws. */
import { defineAsyncComponent, h, type Component } from 'vue'

/** Without a height, a list would take itself for short and ask for page after page. */
const Room = () => h('div', { style: { height: '120px' } })
Room.inheritAttrs = false

const onDemand = <Card extends Component>(loader: () => Promise<{ default: Card }>) =>
  defineAsyncComponent<Card>({ loader, loadingComponent: Room, delay: 0 })

export const GoodsCard = onDemand(() => import('@/mall/cards/GoodsCard.vue'))
export const LoftHit = onDemand(() => import('@/lofts/LoftHit.vue'))
export const LotCard = onDemand(() => import('@/auction/lots/cards/LotCard.vue'))
export const RaceCell = onDemand(() => import('@/races/RaceCell.vue'))
export const SellerCard = onDemand(() => import('@/mall/cards/SellerCard.vue'))
export const SessionCard = onDemand(() => import('@/auction/sessions/cards/SessionCard.vue'))
export const ShowPigeonCard = onDemand(() => import('@/mall/cards/ShowPigeonCard.vue'))
