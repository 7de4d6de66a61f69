/*
 * Holds the grades as picker options, and turns option values and times into display texts.
 */
import { timesToDateString } from '@/core/format'
import { findOptions, type PickerOption } from '@/widgets/forms/pickers/picker'

export const grades = [
  { value: 1, text: '国家级裁判' },
  { value: 2, text: '一级裁判' },
  { value: 3, text: '二级裁判' },
]

/**
 * Undefined where no option is found.
 */
export const textOf = (options: PickerOption[], value: unknown) => findOptions(options, [value])[0]?.text

export const dayOf = (time?: number | string) => timesToDateString(time, 'yyyy-MM-dd')
