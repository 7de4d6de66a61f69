import type { FormFields } from '@/core/exchange'
import { getHttpImageFullUrl } from '@/core/pictures'
import type { PickerOption } from '@/widgets/forms/pickers/picker'

/** What the rows hold, by their names. Pictures are absolute addresses. */
export type Values = Record<string, any>

export type Row = {
  /** The field that is sent, and the entry's member that it starts with. */
  name: string
  label: string
  /** After the label. */
  note?: string
  /** The placeholder, or the title of a chooser. */
  hint: string
  /** What the user reads when it is missing; by default the hint. */
  missing?: string
  optional?: boolean
  /** A row that is hidden is neither checked nor sent. */
  when?(values: Values): boolean
  /** It is sent also while empty or hidden. */
  always?: boolean
  from?(entry: Values): unknown
} & (
  | { kind: 'text'; type?: 'tel'; maxlength?: number; half?: boolean }
  | { kind: 'names' | 'region' }
  | { kind: 'area'; rows?: number }
  | { kind: 'picker'; options: PickerOption<number>[]; initial?: number }
  | { kind: 'photo'; path: string; crop: [width: number, height: number] }
  | { kind: 'document'; thumbnail?: boolean }
  | { kind: 'tiles'; max: number }
)

const started = Date.now()
export const onCreateThumbUrl = (address: string) =>
  `${address.replace(/\.[^./]*$/, '')}_w160.jpg?v${started}`

function valueOf(row: Row, entry: Values) {
  const given = row.from ? row.from(entry) : entry[row.name]
  if (row.kind === 'photo' || row.kind === 'document') return getHttpImageFullUrl(given)
  if (row.kind === 'tiles') return (given ?? []).map(getHttpImageFullUrl)
  if (row.kind === 'names') return given?.length ? given.slice(0, MAX_NAMES) : ['']
  if (row.kind === 'region') return { country: entry.country, state: entry.state ?? 0, city: entry.city ?? 0 }
  if (row.kind === 'picker') return Number(given) || row.initial
  return `${given ?? ''}`
}
export const MAX_NAMES = 10

export const valuesOf = (rows: Row[], entry: Values = {}): Values =>
  Object.fromEntries(rows.map((row) => [row.name, valueOf(row, entry)]))

export const shownRows = (rows: Row[], values: Values) => rows.filter(({ when }) => when?.(values) ?? true)

function isEmpty({ kind }: Row, value: any) {
  if (kind === 'region') return !Number(value.city)
  return kind === 'names' || kind === 'tiles' ? !value[0] : !value
}

/** Single lines come first and pictures last, wherever they stand on the page. */
const checkTurns = { text: 0, names: 0, area: 1, picker: 2, region: 2, photo: 3, document: 4, tiles: 4 }

/** The message for the first row that is missing. `order` names the rows of a form with an order of its own. */
export function missingOf(rows: Row[], values: Values, order?: string[]): string | undefined {
  const turnOf = ({ kind, name }: Row) => order?.indexOf(name) ?? checkTurns[kind]
  const row = shownRows(rows, values)
    .sort((one, other) => turnOf(one) - turnOf(other))
    .find((row) => !row.optional && isEmpty(row, values[row.name]))
  return row && (row.missing ?? row.hint)
}

export function bodyOf(rows: Row[], values: Values): FormFields {
  const shown = shownRows(rows, values)
  const fields = rows.flatMap((row) => {
    const value = values[row.name]
    if (!row.always && (!shown.includes(row) || isEmpty(row, value))) return []
    if (row.kind === 'region')
      return Object.entries({ country: value.country || 1, state: value.state, city: value.city })
    return [[row.name, row.kind === 'names' ? value.map((name: string) => name || undefined) : value]]
  })
  return Object.fromEntries(fields)
}
