import { ringIn } from '@/core/validators'
import { openPage } from '@/navigation/openers/common'
import { reactive } from 'vue'
import { footRingTypes, formatPigeonFootringNumber, type FootringData } from './footring'

export type RingForm = ReturnType<typeof useRingForm>

/** The state of a `<RingNumberForm>`. Each type keeps what was entered for it; `ring` is the chosen type's. */
export function useRingForm(preset?: string) {
  const blocks = footRingTypes.map(({ code, year, area = '' }): FootringData => ({
    type: code,
    year: typeof year === 'string' ? year : '',
    area,
    number: '',
  }))
  const form = reactive({
    type: 1,
    blocks,
    get ring(): FootringData {
      return this.blocks.find(({ type }) => type === this.type)!
    },
  })
  if (preset) setRing(form, preset)
  return form
}

function setRing(form: { type: number; ring: FootringData }, ring: string) {
  const parsed = formatPigeonFootringNumber(ring)
  form.type = parsed.type
  Object.assign(form.ring, parsed)
}

/** Whoever pastes a whole ring into the field of its number has named its type, too. */
export function takeWholeRing(form: RingForm, text: string) {
  const whole = ringIn(text)
  if (!whole) return
  form.ring.number = ''
  setRing(form, whole)
}

/** The name that a ring is registered to must be confirmed first. */
export const openNameConfirmation = () => openPage('personal/footring_real_name_auth')

export const pickChecks = ({ type, year, area }: FootringData): [failed: boolean, text: string][] => [
  [!year, '请选择足环年份'],
  [type === 1 && !area, '请选择协会代码'],
]

export const openAppeal = (FootringNumber?: string) => openPage('pigeon_ring_appeal', { FootringNumber })

export const openRegistration = (FootringNumber: string, Status: number | string) =>
  openPage('add_pigeon_ring', { FootringNumber, Status })
