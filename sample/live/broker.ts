/*
 * Runs an MQTT broker inside the sample's server. `notifyConfig` stores a pass under a new client
 * id and gives its credentials to the caller; the `mqtt` socket handler starts the broker at the
 * first connection, and the broker checks clients against their passes. Subscribe and unsubscribe
 * events keep `listeners` current, which in turn starts and stops the jobs of `whileListened`. All
 * this state sits in the record from `serviceOf`, where topics are without the parent prefix that
 * clients see.
 */
import type { Aedes } from 'aedes'
import { randomBytes } from 'node:crypto'
import { createWebSocketStream, type WebSocket } from 'ws'
import type { NotifyConfig, PushData } from '../../src/widgets/chat/push_message'
import { Failure, kept, type Feature, type Visit } from '../feature'
import type { Sample } from '../sample'

const PARENT = 'vexa'

/** What one client id may do. */
interface Pass {
  username: string
  password: string
  topics: string[]
  onSubscribed?(topic: string): void
}

/** The broker itself is loaded and started for the first connection. */
const serviceOf = kept(() => ({
  broker: undefined as Aedes | undefined,
  starting: undefined as Promise<Aedes> | undefined,
  passes: new Map<string, Pass>(),
  sockets: new Set<WebSocket>(),
  /** The connections that listen to each topic. */
  listeners: new Map<string, Set<object>>(),
  jobs: new Map<string, { seconds: number; job(): void; stop?(): void }>(),
  downUntil: 0,
}))

/** Credentials for one connection, which may subscribe to these topics only. `onSubscribed` runs after each connection. */
export function notifyConfig(
  { sample, origins }: Pick<Visit, 'sample' | 'origins'>,
  topics: string[],
  onSubscribed?: Pass['onSubscribed'],
): NotifyConfig {
  const clientid = `GID_app@@@${randomBytes(6).toString('hex')}`
  const credentials = { username: 'app', password: randomBytes(12).toString('base64url') }
  // The pass is stored before the credentials are returned, so a client can connect at once.
  // Connecting does not use it up, so the same credentials work again after a lost connection.
  serviceOf(sample).passes.set(clientid, { ...credentials, topics, onSubscribed })
  return { endPoint: new URL(origins.socket).hostname, parentTopic: PARENT, clientid, ...credentials }
}

/** Reaches who listens now; nothing is kept for others. */
export function publish<Type extends keyof PushData>(
  sample: Sample,
  topic: string,
  type: Type,
  data: PushData[Type],
) {
  const payload = JSON.stringify({ type, data })
  const packet = { cmd: 'publish', qos: 0, dup: false, retain: false } as const
  // Before the first connection there is no broker, and the message is dropped.
  serviceOf(sample).broker?.publish({ ...packet, topic: `${PARENT}/${topic}`, payload }, () => {})
}

export const listenersOf = (sample: Sample, topic: string) =>
  serviceOf(sample).listeners.get(topic)?.size ?? 0

/** Does a job every so many seconds, but only while somebody listens to the topic. A topic keeps its first job. */
export function whileListened(sample: Sample, topic: string, seconds: number, job: () => void) {
  const { jobs } = serviceOf(sample)
  if (!jobs.has(topic)) jobs.set(topic, { seconds, job })
  // Listeners may be there already when the job is added; without this call it would wait for the
  // next subscription.
  followListeners(sample, topic)
}

/** Breaks every connection, and takes none for so many seconds. */
export function loseBroker(sample: Sample, seconds: number) {
  const service = serviceOf(sample)
  // The time is set before the sockets break, so a client that reconnects at once is refused. With
  // the clock at 1000 and 5 seconds, 1004 is refused and 1005 admitted.
  service.downUntil = sample.clock.now() + seconds
  for (const socket of service.sockets) socket.terminate()
}

function followListeners(sample: Sample, topic: string) {
  const work = serviceOf(sample).jobs.get(topic)
  if (!work) return
  // A second listener finds `stop` set and starts no second timer. When the last one leaves, the
  // timer stops and `stop` is cleared, or the next listener would not start it again.
  if (listenersOf(sample, topic)) return void (work.stop ??= sample.clock.every(work.seconds, work.job))
  work.stop?.()
  work.stop = undefined
}

async function startBroker(sample: Sample) {
  const service = serviceOf(sample)
  const { passes, listeners } = service
  // Cuts the prefix and its slash: `vexa/chat/zb1001` becomes `chat/zb1001`.
  const childOf = (topic: string) => topic.slice(PARENT.length + 1)
  const { Aedes } = await import('aedes')
  const broker = await Aedes.createBroker({
    authenticate({ id }, username, password, done) {
      const pass = passes.get(id)
      // The password arrives as bytes, so the template makes it a string before comparing.
      done(null, Boolean(pass && pass.username === username && pass.password === `${password}`))
    },
    authorizeSubscribe({ id }, subscription, done) {
      // The pass exists here, since `authenticate` admits no client without one. Topics must be
      // equal, so a wildcard such as `vexa/#` does not match.
      const isOwn = passes.get(id)!.topics.some((topic) => subscription.topic === `${PARENT}/${topic}`)
      done(null, isOwn ? subscription : null)
    },
    authorizePublish: (_client, _packet, done) => done(new Error('Only the association publishes')),
  })
  broker.on('subscribe', (subscriptions, client) => {
    // 128 marks a refusal.
    for (const topic of subscriptions.filter(({ qos }) => qos <= 2).map(({ topic }) => childOf(topic))) {
      // A set counts a client once even if it subscribes twice. It is filled before the two calls
      // below, so both find the new listener counted.
      listeners.set(topic, (listeners.get(topic) ?? new Set()).add(client))
      followListeners(sample, topic)
      passes.get(client.id)!.onSubscribed?.(topic)
    }
  })
  broker.on('unsubscribe', (topics, client) => {
    for (const topic of topics.map(childOf)) {
      // A dropped connection also ends here, which is how its listeners are removed.
      listeners.get(topic)?.delete(client)
      followListeners(sample, topic)
    }
  })
  return (service.broker = broker)
}

export default {
  sockets: {
    async mqtt(socket, { sample }) {
      const service = serviceOf(sample)
      if (sample.clock.now() < service.downUntil) throw new Failure(108)
      // This runs before `starting` is set, so the closing step is registered once. Connections
      // that arrive during the start wait for the same promise and share one broker.
      if (!service.starting) sample.onClose(async () => (await service.starting)?.close())
      const broker = await (service.starting ??= startBroker(sample))
      service.sockets.add(socket)
      socket.on('close', () => service.sockets.delete(socket))
      broker.handle(createWebSocketStream(socket))
    },
  },
  settings: ({ socket }) => ({ MQTT_PORT: new URL(socket).port || '80' }),
  scenes: {
    消息服务: {
      'broker lost': { label: '断开 5 秒', play: (sample) => loseBroker(sample, 5) },
    },
  },
} satisfies Feature
