import { randomBytes } from 'node:crypto'
import { account } from './account/account'
import { albums } from './widgets/albums'
import { home } from './shell/home'
import { news } from './news/news'
import { payments } from './wallet/payments'
import { personal } from './account/personal'
import { texts } from './shell/texts'
import { articleImages } from './uploads'
import { createUsers, type User } from './account/users'
import { webNews } from './news/web_news'

/** What an app sends: its form fields, and the parts of the path that the route names. */
export interface SampleRequest {
  method: string
  path: string
  form: Form
  keys: Record<string, string>
  session: Session
}
export type Form = Record<string, string> & { [list: `${string}[]`]: string }

/** One app's conversation with the association. */
export interface Session {
  token: string
  passwordKey: { key: string; iv: string }
  /** The app has had an answer, and the key with it. */
  hasKey?: boolean
  /** The account that is logged in. */
  account?: string
  /** The account that has still to prove its phone. */
  proving?: string
  /** The code sent last, to a phone or an e-mail address. */
  captcha?: { code: string; receiver: string; expires: number; triesLeft: number }
  /** The account that has forgotten its password, and whether it has been proven since. */
  recovery?: { account: string; proven: boolean }
}

/** `GET news-{key}.html`: the parts in braces reach the handler as its keys. */
export type Routes = Record<string, (request: SampleRequest) => unknown>

/** Ends a request with a result code other than 0. */
export class Failure extends Error {
  constructor(
    readonly code: number,
    readonly data: unknown = null,
  ) {
    super(`result code ${code}`)
  }
}

interface Answer {
  code: number
  data?: unknown
}

/** The association that the app talks to while it is being built: it remembers what it is told as long as it runs. */
export class Sample {
  /** What has been asked, for tests to read. */
  readonly requests: { method: string; path: string; form: Form }[] = []
  readonly users = createUsers()
  private sessions = new Map<string, Session>()
  private special = new Map<string, Answer | ((request: SampleRequest) => Answer)>()
  private routes = Object.entries({
    ...account(this),
    ...albums(),
    ...articleImages(),
    ...home(),
    ...payments(),
    ...personal(this),
    ...news(this),
    ...texts(),
    ...webNews(),
  } as Routes).map(([route, handler]) => {
    const [method, path] = route.split(' ') as [string, string]
    const pattern = path.replace(/[.?]/g, '\\$&').replace(/\{(\w+)\}/g, '(?<$1>[^/]+?)')
    return { method, pattern: new RegExp(`^${pattern}$`), handler }
  })

  /** Lets the next requests of a path be answered in another way. */
  answer(path: string, answer: Answer | ((request: SampleRequest) => Answer)) {
    this.special.set(path, answer)
  }

  userOf(session: Session): User {
    const user = this.users.find(({ data }) => data.account === session.account)
    if (!user) throw new Failure(300)
    return user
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

  handle(method: string, path: string, form: Form, session: Session): Answer | undefined {
    this.requests.push({ method, path, form })
    const route = this.routes.find((route) => route.method === method && route.pattern.test(path))
    const request = { method, path, form, keys: { ...route?.pattern.exec(path)!.groups }, session }
    const special = this.special.get(path)
    if (special) return typeof special === 'function' ? special(request) : special
    try {
      return route && { code: 0, data: route.handler(request) ?? null }
    } catch (error) {
      if (error instanceof Failure) return { code: error.code, data: error.data }
      throw error
    }
  }
}
