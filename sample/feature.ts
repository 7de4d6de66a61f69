import type { IncomingMessage, ServerResponse } from 'node:http'
import type { WebSocket } from 'ws'
import type { UserSyncAnswer } from '../src/core/login'
import type { Settings } from '../src/runtime/types'
import type { HomePageDecoration } from '../src/shell/home/HomeDecoration.vue'
import type { User } from './account/users'
import type { Sample, Session } from './sample'

/**
 * What a feature brings to the sample association: the default export of any file in the feature's folder,
 * `export default { routes: { … } } satisfies Feature`. Paths are written as `router.ts` says.
 */
export interface Feature {
  /** `'GET news-{key}.html'`, under `HTTP_BASE_URL`. A handler gives the answer's data, or throws a `Failure`. */
  routes?: Routes
  /** Members for the records of the login and of `user-sync.html`, such as `{ order: { wait: 2 } }`. */
  records?(user: User, sample: Sample): { [Name in keyof UserSyncAnswer]?: Partial<UserSyncAnswer[Name]> }
  /** Makes, once, what was bought before the start. The records of money and points call it, to list that too. */
  past?(sample: Sample): unknown
  /** Items for the home page, as a rule `{ nav: [menuItem(…)] }`. One takes the place of an item of its title. */
  home?: HomePageDecoration
  /** The buttons of the panel beside the phone, by their heading and their name, which `sample.play` takes. */
  scenes?: Record<string, Record<string, Scene>>
  /** The association's web pages, under `HTTP_WAP_URL`. */
  web?: Record<string, Page>
  /** Other people's pages, under `origins.outside`, which no other site may read. */
  outside?: Record<string, Page>
  /** Anything else, by its whole path: `'tiles/{z}/{x}/{y}.svg'`. A handler gives a file, or begins the response. */
  raw?: Record<string, (visit: RawVisit) => Reply | void | Promise<Reply | void>>
  /** WebSockets by their path, under `origins.socket`. Until an async handler ends, no message is read. */
  sockets?: Record<string, (socket: WebSocket, visit: Visit) => unknown>
  /** The app's settings that differ with the sample association. */
  settings?(origins: Origins): Partial<Settings>
}

/** The addresses of this server, without a slash at their ends. */
export interface Origins {
  app: string
  web: string
  outside: string
  socket: string
}

/** `ids[]` and `key[0]` arrive as lists, `transport[a]` as a record, a file as its path, all else as text. */
export type Form = Record<string, any>

export interface Visit {
  sample: Sample
  path: string
  /** The parts of the path that the route names. */
  keys: Record<string, string>
  /** The fields of the query and of the body. */
  form: Form
  origins: Origins
}

export interface SampleRequest extends Visit {
  method: string
  session: Session
  /** Asking for the user ends the request with code 300 when nobody is logged in; `session.account` doesn't. */
  readonly user: User
}

export type Routes = Record<`${'GET' | 'POST'} ${string}`, (request: SampleRequest) => unknown>

/** HTML; nothing, or a `Failure`, when there is no such page. */
export type Page = string | ((visit: Visit) => string | undefined)

export interface RawVisit extends Visit {
  request: IncomingMessage
  response: ServerResponse
}

/** A file, which is sent whole or in ranges. */
export interface Reply {
  type: string
  body: string | Uint8Array
  /** Seconds for which a browser may keep it. */
  maxAge?: number
}

export interface Scene {
  label: string
  /** The app starts anew after it. */
  restarts?: boolean
  /** `user` is who is logged in on the phone. A text that it gives is shown in the panel. */
  play(sample: Sample, user?: User): string | void
}

/** Ends a request with a result code other than 0. */
export class Failure extends Error {
  constructor(
    readonly code: number,
    readonly data: unknown = null,
  ) {
    super(`result code ${code}`)
  }
}

/**
 * What an association remembers: `export const ordersOf = kept((sample) => […])`, then `ordersOf(sample)` in any
 * feature. Every test has an association of its own, which makes only what the test comes to use.
 */
export function kept<State>(make: (sample: Sample) => State): (sample: Sample) => State {
  const states = new WeakMap<Sample, State>()
  return (sample) => {
    if (!states.has(sample)) states.set(sample, make(sample))
    return states.get(sample)!
  }
}

/** The same for each user: `cartOf(user)`. */
export function keptForUser<State>(make: (user: User) => State): (user: User) => State {
  const states = new WeakMap<User, State>()
  return (user) => {
    if (!states.has(user)) states.set(user, make(user))
    return states.get(user)!
  }
}
