/**
 * Defines the six flat fields of a position, `longitude_degree` to `latitude_second`, and reads
 * them back by axis. The order of both arrays matters: callers take degree, minute and second by
 * index, and 'EN' is indexed by axis.
 */
export const axes = ['longitude', 'latitude'] as const
export type Axis = (typeof axes)[number]
export const units = ['degree', 'minute', 'second'] as const

export type Coordinates<Value = string> = Record<`${Axis}_${(typeof units)[number]}`, Value>
type Given = Partial<Coordinates<string | number | null>>

export const partsOf = (record: Given, axis: Axis) =>
  units.map((unit) => `${record[`${axis}_${unit}`] ?? ''}`)

/** The E line and the N line; none for a record without coordinates. */
export function coordinateLines(record: Given) {
  // A numeric 0 counts as given, since `partsOf` has made it the text '0'.
  if (!axes.some((axis) => partsOf(record, axis).some(Boolean))) return []
  return axes.map((axis, index) => {
    const [degree, minute, second] = partsOf(record, axis).map((part) => part || '--')
    return `${'EN'[index]} ${degree}°${minute}′${second}″`
  })
}
