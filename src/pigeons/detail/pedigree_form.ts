/*
 * Turns pedigree extras into one entry per ancestor, checks the entries and flattens them into
 * request fields. All three steps keep the order of `ancestors`, which therefore decides whose
 * fault is reported first.
 */
import { checkBadWord, illegalText } from '@/core/bad_word'
import { checkTextLimit } from '@/core/validators'
import { givenText } from '../dove'
import { ancestors, type PedigreeExtras } from './pigeon_detail'

export type PedigreeForm = ReturnType<typeof pedigreeForm>

export const pedigreeForm = (given: PedigreeExtras) =>
  ancestors.map(({ prefix, extra, label }) => ({
    prefix,
    label,
    ring: givenText(given[`${extra}Ring`]),
    blood: givenText(given[`${extra}Bool`]),
    info: givenText(given[`${extra}Info`]),
  }))

/**
 * `blood` has no check here, yet `pedigreeFields` sends it back as it came. Lengths count UTF-16
 * units, so an emoji can take two.
 */
export const pedigreeChecks = (form: PedigreeForm) =>
  form.flatMap(({ label, ring, info }): [failed: boolean, text: string][] => [
    [!checkTextLimit(ring, true, true, false, true), `${label}资料足环号格式错误`],
    [ring.length > 16, `${label}资料足环号长度超过16个字符`],
    [!checkBadWord(info), illegalText(`${label}资料描述`, info)],
    [info.length > 50, `${label}资料描述长度超过50个字符`],
  ])

/**
 * The prefix ends in an underscore, so `ff_` gives `ff_ring`, `ff_info` and `ff_blood`.
 */
export const pedigreeFields = (form: PedigreeForm): Record<string, string> =>
  Object.fromEntries([
    ...form.flatMap(({ prefix, ring, info }) => [
      [`${prefix}ring`, ring],
      [`${prefix}info`, info],
    ]),
    ...form.map(({ prefix, blood }) => [`${prefix}blood`, blood]),
  ])
