export interface LiveTimePackage {
  id: number
  name: string
  /** A text; in the older list the yuan of a minute. */
  price: string | number
  /** Yuan. */
  amount: number
}

export interface LiveTimerList {
  /** Markup. */
  desc?: string | null
  list: LiveTimePackage[]
}

export interface LiveTimeRechargeRecord {
  desc: string
  /** The minutes added, and those left before. */
  get: number
  before: number
  time: number
}

export interface LiveTimeExpenseRecord {
  title: string
  start_time: number
  end_time: number
  /** Seconds. */
  duration: number
}
