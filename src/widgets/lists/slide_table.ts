/** A column of a slide table. */
export interface SlideColumn {
  /** The field of the row that it shows. */
  name: string
  title: string
  /** A small second line of the title. */
  note?: string
  /** In px of a 375 px wide phone. */
  width: number
}
