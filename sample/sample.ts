import { randomBytes } from 'node:crypto'
import { setTimeout as sleep } from 'node:timers/promises'
import { createUsers, type User } from './account/users'
import { Clock } from './clock'
import { Failure, type Feature, type Form, type Origins, type SampleRequest } from './feature'
import { createRouter } from './router'

/** One app's conversation with the association. */
export interface Session {
  token: string
  passwordKey: { key: string; iv: string }
  /** The app has had an answer, and the key with it. */
  hasKey?: boolean
  /** The account that is logged in. */
  account?: string
  /** The login was ended from elsewhere, and the app is still to hear of it. */
  isEnded?: boolean
  /** The account that has still to prove its phone. */
  proving?: string
  /** The code sent last, to a phone or an e-mail address. */
  captcha?: { code: string; receiver: string; expires: number; triesLeft: number }
  /** The account that has forgotten its password, and whether it has been proven since. */
  recovery?: { account: string; proven: boolean }
}

export interface Answer {
  code: number
  data?: unknown
}

/** A function that gives nothing leaves the request to its route. */
type Special = Answer | ((request: SampleRequest) => Answer | undefined)
type Paths = string | RegExp

const covers = (paths: Paths, path: string) => (typeof paths === 'string' ? paths === path : paths.test(path))

export const originsOf = (host: string): Origins => ({
  app: `http://${host}`,
  web: `http://${host.replace('localhost', '127.0.0.1')}`,
  outside: `http://weather.localhost:${new URL(`http://${host}`).port || 80}/outside`,
  socket: `ws://${host}`,
})

/** The association that the app talks to while it is being built: it remembers what it is told as long as it runs. */
export class Sample {
  /** What has been asked, for tests to read. */
  readonly requests: { method: string; path: string; form: Form }[] = []
  readonly users = createUsers()
  readonly clock = new Clock()
  private sessions = new Map<string, Session>()
  private specials: { paths: Paths; answer: Special }[] = []
  private troubles: { paths: Paths; times: number; wait?: number | Promise<unknown>; lost?: boolean }[] = []
  private endings: (() => unknown)[] = [() => this.clock.stop()]
  private findRoute

  constructor(readonly features: Feature[]) {
    this.findRoute = createRouter<(request: SampleRequest) => unknown>(features.map(({ routes }) => routes))
  }

  /** Lets the requests of a path be answered in another way from now on; without an answer, by their route again. */
  answer(paths: Paths, answer?: Special) {
    this.specials = this.specials.filter((special) => `${special.paths}` !== `${paths}`)
    if (answer) this.specials.unshift({ paths, answer })
  }

  /** The next request of a path is carried out at once; its answer waits so many milliseconds, or for a promise. */
  delay(paths: Paths, wait: number | Promise<unknown>, times = 1) {
    this.troubles.push({ paths, wait, times })
  }

  /** The next request of a path is carried out, but the connection breaks before the app has the answer. */
  lose(paths: Paths, times = 1) {
    this.troubles.push({ paths, lost: true, times })
  }

  /** Plays a scene of the panel beside the phone. */
  play(name: string, account?: string) {
    const groups = this.features.flatMap(({ scenes = {} }) => Object.values(scenes))
    const scene = groups.find((group) => Object.hasOwn(group, name))?.[name]
    if (!scene) throw new Error(`The sample association has no scene ${name}`)
    return scene.play(this, this.findUser(account))
  }

  makePast() {
    for (const { past } of this.features) past?.(this)
  }

  findUser(account?: string): User | undefined {
    return this.users.find(({ data }) => data.account === account)
  }

  userOf(session: Session): User {
    const user = this.findUser(session.account)
    if (!user) throw new Failure(300)
    return user
  }

  /** On every phone. */
  endLogins(account: string) {
    for (const session of this.sessions.values())
      if (session.account === account) Object.assign(session, { account: undefined, isEnded: true })
  }

  session(token = ''): Session {
    const known = this.sessions.get(token)
    if (known) return Object.assign(known, { hasKey: true })
    const session = {
      token: randomBytes(16).toString('hex'),
      passwordKey: { key: randomBytes(8).toString('hex'), iv: randomBytes(8).toString('hex') },
    }
    this.sessions.set(session.token, session)
    return session
  }

  /** Gives nothing when no route knows the request. */
  handle(
    method: string,
    path: string,
    form: Form,
    session: Session,
    origins = originsOf('localhost'),
  ): Answer | undefined {
    this.requests.push({ method, path, form })
    if (session.isEnded) {
      session.isEnded = false
      return { code: 302 }
    }
    const route = this.findRoute(`${method} ${path}`)
    const request = Object.defineProperty(
      { sample: this, method, path, form, keys: route?.keys ?? {}, session, origins },
      'user',
      { get: () => this.userOf(session) },
    ) as Omit<SampleRequest, 'user'> as SampleRequest
    try {
      for (const { paths, answer } of this.specials) {
        const special = covers(paths, path) && (typeof answer === 'function' ? answer(request) : answer)
        if (special) return special
      }
      return route && { code: 0, data: route.handler(request) ?? null }
    } catch (error) {
      if (error instanceof Failure) return { code: error.code, data: error.data }
      throw error
    }
  }

  /** The way of an answer to the app: tells, when it is over, whether the answer arrives. */
  async travel(path: string): Promise<boolean> {
    const trouble = this.troubles.find(({ paths, times }) => times > 0 && covers(paths, path))
    if (!trouble) return true
    trouble.times--
    await (typeof trouble.wait === 'number' ? sleep(trouble.wait, null, { ref: false }) : trouble.wait)
    return !trouble.lost
  }

  /** For what a feature has started besides the clock's jobs, such as a broker. */
  onClose(end: () => unknown) {
    this.endings.push(end)
  }

  close() {
    for (const end of this.endings.splice(0)) end()
  }
}
