import { post, reportFailure } from '@/core/server'
import { DEBUG, debugAlert, VEXA_NETWORK_ERROR } from '@/core/settings'
import { getAccountInfoData } from '@/core/user_records'
import { runtime } from '@/runtime'
import { promiseTimeout } from '@vueuse/core'
import type { MqttClient } from 'mqtt'
import { markRaw } from 'vue'
import { markingOf, type NotifyConfig, type PushMessage } from './push_message'

type Topic = string | null | undefined
type OnAnswer = (status: 'success' | 'fail', result: unknown) => void

export interface ChatOption {
  /** Below `topic`; subscribed in this order, after every connection. */
  childTopic: Topic | Topic[]
  /** Without it nothing can be sent. */
  chatKey?: string
  /** By default the settings' port, with or without TLS. */
  port?: number
  /** A page that came by HTTPS uses TLS in any case. */
  useTLS: boolean
  /** In ms. */
  timeout: number
  /** In seconds. */
  keepAliveInterval: number
  /** In ms. */
  reconnectTimeout: number
  /** Further attempts after one that has failed. */
  reconnectCount: number
  /** These five count where the server's record has none. */
  host: string
  topic: string
  clientId: string
  username: string
  password: string
  /** After every connection, once its topics are subscribed. */
  success?(): void
  publishData?(childTopic: string, message: PushMessage): void
}

const defatulOption = (): ChatOption => ({
  childTopic: '',
  useTLS: runtime.settings.MQTT_USE_TLS === 'true',
  timeout: 30000,
  keepAliveInterval: 60,
  reconnectTimeout: 3000,
  reconnectCount: 3,
  host: runtime.settings.MQTT_HOST,
  topic: runtime.settings.MQTT_TOPIC,
  clientId: '',
  username: '',
  password: '',
})

const LONGEST_LINE = 40
/** So long a line may take to come back, in ms. */
const LINE_DELAY = 2000
/** So long the message service may take to answer, in ms. */
const PATIENCE = 5000

const isTopic = (topic: Topic): topic is string => Boolean(topic) && topic !== 'null' && topic !== 'undefined'

/** A page's connection to the message service. It ends with the page. */
export class VexaChat {
  private option: ChatOption
  private library?: typeof import('mqtt').default
  private mqttClient?: MqttClient
  private retry?: ReturnType<typeof setTimeout>
  /** Runs while an answer of the message service is awaited. */
  private silence?: ReturnType<typeof setTimeout>
  /** The attempts since the last connection. */
  private nConnectNum = 0
  private bActiveDisconnect = false
  /** What to do once a line of the user has come back. */
  private sentLines = new Map<string, () => void>()

  constructor(config: NotifyConfig | null | undefined, given: Partial<ChatOption>) {
    markRaw(this)
    const option = { ...defatulOption(), ...given }
    this.option = {
      ...option,
      host: config?.endPoint || option.host,
      topic: config?.parentTopic || option.topic,
      clientId: config?.clientid || option.clientId,
      username: config?.username || option.username,
      password: config?.password || option.password,
    }
    runtime.onClose(() => this.closeConnect())
    runtime.on('resume', () => this.onCheckConnection())
    runtime.on('online', () => this.onCheckConnection())
    void this.onInitChatService()
  }

  /** Tells whether the line was sent. It shows when it comes back from the message service. */
  async sendChatMsg(content: string): Promise<boolean> {
    if (!this.mqttClient?.connected) {
      debugAlert('聊天服务未连接')
      this.onConnectAnew()
    }
    const refusal = this.refusalOf(content)
    if (refusal) {
      runtime.dialogs.toast(refusal)
      return false
    }
    const isBack = new Promise<{ ok: true }>((resolve) =>
      this.sentLines.set(content, () => resolve({ ok: true })),
    )
    const options = { reportsLater: true, changes: false, waiting: false }
    const sending = post(`chatroom-publish-${this.option.chatKey}.html`, { content }, options)
    let reply = await Promise.race([sending, isBack])
    if (!reply.ok && reply.kind === 'lost') {
      // The line may have got through all the same.
      const failure = reply
      reply = await Promise.race([isBack, promiseTimeout(LINE_DELAY).then(() => failure)])
    }
    if (!reply.ok) reportFailure(reply, { asksForLogin: true })
    return reply.ok
  }

  /** For good. */
  closeConnect() {
    this.bActiveDisconnect = true
    clearTimeout(this.retry)
    const client = this.mqttClient
    this.mqttClient = undefined
    client?.end(!client.connected)
  }

  subscribe(childTopic: string, onAnswer?: OnAnswer) {
    this.mqttClient?.subscribe(`${this.option.topic}/${childTopic}`, (error, granted) =>
      onAnswer?.(error ? 'fail' : 'success', error ?? granted),
    )
  }

  unsubscribe(childTopic: string, onAnswer?: OnAnswer) {
    this.mqttClient?.unsubscribe(`${this.option.topic}/${childTopic}`, (error, packet) =>
      onAnswer?.(error ? 'fail' : 'success', error ?? packet),
    )
  }

  private refusalOf(content: string) {
    if (!this.mqttClient?.connected) return VEXA_NETWORK_ERROR
    if (!this.option.chatKey) return '直播间内不允许聊天'
    if (!content) return '不能发送空消息'
    if (content.length > LONGEST_LINE) return '聊天消息不能超过40个文字'
  }

  private async onInitChatService() {
    this.library = (await import('mqtt').catch(() => undefined))?.default
    this.onConnectMqtt()
  }

  /** Whatever was given up is tried again, at once. */
  private onConnectAnew() {
    this.nConnectNum = 0
    clearTimeout(this.retry)
    void this.onInitChatService()
  }

  /** Phones don't tell of a connection that has died while the app slept, or as the network changed. */
  private onCheckConnection() {
    const client = this.mqttClient
    this.onConnectAnew()
    if (!client) return
    clearTimeout(this.silence)
    this.silence = setTimeout(() => {
      if (client !== this.mqttClient) return
      this.onConnectionLost(client)
      this.onConnectAnew()
    }, PATIENCE)
    if (client.connected) client.sendPing()
  }

  private onConnectMqtt() {
    const { host, port, useTLS, clientId, username, password, ...option } = this.option
    if (this.mqttClient || this.bActiveDisconnect || this.nConnectNum > option.reconnectCount) return
    if (!this.library) return runtime.network.lost(() => this.onConnectAnew())
    this.nConnectNum++
    const { MQTT_PORT, MQTT_TLS_PORT } = runtime.settings
    const address =
      useTLS || location.protocol === 'https:'
        ? `wss://${host}:${port ?? MQTT_TLS_PORT}/mqtt`
        : `ws://${host}:${port ?? MQTT_PORT}/mqtt`
    const client = this.library.connect(address, {
      clientId,
      username,
      password,
      clean: true,
      connectTimeout: option.timeout,
      keepalive: option.keepAliveInterval,
      reconnectPeriod: 0,
      resubscribe: false,
      // Its default timer needs a worker, which the pages' policy refuses.
      timerVariant: 'native',
    })
    this.mqttClient = client
    client.on('connect', () => this.onConnectSuc(client))
    // Messages may have waited in the phone.
    client.on('packetreceive', ({ cmd }) => cmd !== 'publish' && clearTimeout(this.silence))
    client.on(
      'message',
      (topic, payload) => client === this.mqttClient && this.onMessageArrived(topic, `${payload}`),
    )
    client.on('error', () => this.onConnectionLost(client))
    client.on('close', () => this.onConnectionLost(client))
  }

  private onConnectSuc(client: MqttClient) {
    const { childTopic } = this.option
    this.nConnectNum = 0
    if (childTopic) this.onIintSubscribe(client, [childTopic].flat().filter(isTopic))
  }

  private onIintSubscribe(client: MqttClient, [topic, ...rest]: string[]) {
    if (client !== this.mqttClient || !client.connected) return
    if (!topic) return this.option.success?.()
    this.subscribe(topic, (status, result) => {
      if (status === 'fail') debugAlert(`关注话题失败：${topic} ${result}`)
      this.onIintSubscribe(client, rest)
    })
  }

  private onMessageArrived(topic: string, payload: string) {
    let message: PushMessage
    try {
      const { type, data } = JSON.parse(payload)
      message = { type: Number(type), data: data ?? {} } as PushMessage
    } catch {
      return
    }
    if (message.type === 101 && markingOf(message.data, getAccountInfoData().encode_account) === 'own')
      this.sentLines.get(message.data.content)?.()
    // A fault of the page must not end up in the library's reading of the connection.
    queueMicrotask(() => this.option.publishData?.(topic.slice(topic.indexOf('/') + 1), message))
  }

  /** Also for an attempt that has failed. */
  private onConnectionLost(client: MqttClient) {
    if (client !== this.mqttClient) return
    this.mqttClient = undefined
    client.end(true)
    // At its first and its last try.
    if ([1, this.option.reconnectCount + 1].includes(this.nConnectNum)) runtime.network.lost()
    if (this.nConnectNum) debugAlert('聊天连接失败')
    if (DEBUG) runtime.dialogs.toast(this.nConnectNum ? 'Debug调试：聊天连接失败' : 'Debug调试：聊天服务断开')
    this.retry = setTimeout(() => this.onConnectMqtt(), this.option.reconnectTimeout)
  }
}
