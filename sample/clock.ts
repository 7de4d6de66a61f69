interface Job {
  at: number
  run(): void
}

/** The association's time, in Unix seconds. It runs as real time does; tests and scenes move it on. */
export class Clock {
  private ahead = 0
  private jobs = new Set<Job>()
  /** A job sees the time that it was due at, however far the clock has jumped. */
  private due?: number
  private timer?: NodeJS.Timeout
  private stopped = false

  now() {
    return Math.floor(this.exact())
  }

  /** Moves on, and does in their order all the jobs that fall due on the way. */
  advance(seconds: number) {
    this.ahead += seconds
    this.catchUp()
  }

  /** Gives the function that calls the job off. */
  at(time: number, run: () => void) {
    const job = { at: time, run }
    this.jobs.add(job)
    this.wind()
    return () => void this.jobs.delete(job)
  }

  after(seconds: number, run: () => void) {
    return this.at(this.exact() + seconds, run)
  }

  /** Runs once for a jump of the clock, not for every turn that the jump has left out. */
  every(seconds: number, run: () => void) {
    const turn = () => {
      cancel = this.at(this.real() + seconds, turn)
      run()
    }
    let cancel = this.after(seconds, turn)
    return () => cancel()
  }

  stop() {
    this.stopped = true
    clearTimeout(this.timer)
  }

  private real = () => Date.now() / 1000 + this.ahead
  private exact = () => this.due ?? this.real()

  private next() {
    let first: Job | undefined
    for (const job of this.jobs) if (!first || job.at < first.at) first = job
    return first
  }

  private catchUp() {
    const until = this.real()
    try {
      for (let job = this.next(); job && job.at <= until; job = this.next()) {
        this.jobs.delete(job)
        this.due = job.at
        job.run()
      }
    } finally {
      this.due = undefined
      this.wind()
    }
  }

  private wind() {
    if (this.stopped || this.due !== undefined) return
    clearTimeout(this.timer)
    const job = this.next()
    // Timers overflow after 24 days.
    if (job)
      this.timer = setTimeout(() => this.catchUp(), Math.min(job.at - this.real(), 3600) * 1000).unref()
  }
}
