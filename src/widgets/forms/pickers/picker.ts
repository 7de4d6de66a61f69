export interface PickerOption<Value = string | number> {
  text: string
  value: Value
  /** What the next column holds while this option is chosen. */
  children?: PickerOption<Value>[]
}

/** The chosen option of each column, as far as there is one. The server gives an id now as a number, now as a text. */
export function findOptions<Option extends PickerOption>(
  options: Option[],
  values: readonly unknown[],
): Option[] {
  const option = values.length ? options.find(({ value }) => `${value}` === `${values[0]}`) : undefined
  return option ? [option, ...findOptions((option.children ?? []) as Option[], values.slice(1))] : []
}
