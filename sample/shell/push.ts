import type { WebSocket } from 'ws'
import { kept, type Feature } from '../feature'
import type { Sample } from '../sample'

export interface PushNotice {
  title: string
  content: string
  /** What a tap on it opens. */
  target: { type: number; unique_key: string }
}

const phonesOf = kept(() => new Map<WebSocket, string>())
const undelivered = kept(() => new Set<{ account: string; notice: PushNotice }>())

/** Through the push service, to the phones where the account has logged in; it waits for the first of them. */
export function sendPush(sample: Sample, account: string, notice: PushNotice) {
  undelivered(sample).add({ account, notice })
  deliver(sample)
}

function deliver(sample: Sample) {
  for (const message of undelivered(sample)) {
    for (const [socket, account] of phonesOf(sample)) {
      if (account !== message.account) continue
      socket.send(JSON.stringify(message.notice))
      undelivered(sample).delete(message)
    }
  }
}

export default {
  sockets: {
    push(socket, { sample, form }) {
      phonesOf(sample).set(socket, `${form.alias}`.replace(/^d_/, ''))
      socket.on('close', () => phonesOf(sample).delete(socket))
      deliver(sample)
    },
  },
} satisfies Feature
