import { useInSight } from '@/core/in_sight'
import { get, post } from '@/core/server'
import { getHttpImageFullUrl } from '@/core/pictures'
import { getMqttClientId } from '@/core/user_records'
import type { InAppMessage, NotifyConfig, PushData } from '@/widgets/chat/push_message'
import { VexaChat } from '@/widgets/chat/vexa_chat'
import { openTarget, type JumpTarget } from '@/navigation/jump'
import { VexaPlugin } from '@/navigation/plugin_vexa'
import { runtime } from '@/runtime'
import {
  bodyTypeOf,
  openUserStore,
  publishUnreadTotal,
  userDbName,
  type NoticeMessage,
  type VexaLocationNoticeSqlite,
} from './notice_store'
import { ageText } from './notice_times'
import { watch } from 'vue'

export interface NoticeConfigAnswer {
  notify_config?: NotifyConfig
  all_topic?: string
  user_topic?: string
}

export type PopupNotice = PushData[201]

/** Builds from this version code on receive no notices. */
const FIRST_SILENT_VERSION = 100000

/** What lasts from a login to its logout. */
interface Login {
  noticeSqlite: VexaLocationNoticeSqlite
  /** Not again while it is under way, nor once there is an answer. */
  hasAsked?: boolean
  mqttServer?: VexaChat
  /** Received but not yet written, by id. */
  noticeMsgDataList: Record<number, NoticeMessage>
  /** One write follows the other. */
  writing: Promise<void>
}

/** Receives the association's notices for whoever is logged in, as long as its page lives. */
export class VexaLocationNotification {
  private login?: Login

  constructor() {
    runtime.on('UpdateLoginState', ({ LoginState }) => {
      // The server may not have known yet that he is logged in.
      if (LoginState && userDbName() === this.login?.noticeSqlite.dbName) return this.onReqMqttParam()
      this.onCloseMqtt()
      if (LoginState) this.onInitSQLite()
    })
    // What was refused doesn't stay so.
    watch(useInSight().inSight, (isBack) => isBack && this.onReqMqttParam())
    this.onInitSQLite()
  }

  private onInitSQLite() {
    const noticeSqlite = openUserStore()
    if (!noticeSqlite) return
    this.login = { noticeSqlite, noticeMsgDataList: {}, writing: Promise.resolve() }
    void noticeSqlite.RefreshTotalUnreadCount()
    void this.onReqMqttParam()
  }

  /** What is still unwritten goes with the login: the server sends it again. */
  private onCloseMqtt() {
    if (!this.login) return
    this.login.mqttServer?.closeConnect()
    this.login = undefined
    publishUnreadTotal(0)
  }

  private async onReqMqttParam() {
    const { login } = this
    if (!login || login.hasAsked || runtime.app.versionCode >= FIRST_SILENT_VERSION) return
    login.hasAsked = true
    const reply = await get<NoticeConfigAnswer>('notify-config.html', { expect: 'record', silent: true })
    if (login !== this.login) return
    if (reply.ok) return this.onConnectMqtt(login, reply.data)
    login.hasAsked = false
    if (reply.kind === 'lost') runtime.network.lost(() => this.onReqMqttParam())
  }

  private onConnectMqtt(login: Login, { notify_config, all_topic, user_topic }: NoticeConfigAnswer) {
    login.mqttServer = new VexaChat(notify_config, {
      childTopic: [all_topic, user_topic],
      clientId: getMqttClientId(),
      reconnectCount: 30,
      publishData: (_topic, { type, data }) => {
        if (type === 201) this.onShowNewNotificationMsg(data)
        if (type === 202) this.onNewNoticeMsgData(login, Array.isArray(data) ? data : [])
      },
    })
  }

  private onShowNewNotificationMsg({ title, desc, time, icon, jump_info }: PopupNotice) {
    if (runtime.windows.top()?.id.includes('auction_hall')) return
    VexaPlugin.DisplayNotification({
      title,
      content: desc,
      time: ageText(time),
      icon: getHttpImageFullUrl(icon),
      jumpInfo: jump_info,
      callbackFun: onClickNotification,
    })
  }

  private onNewNoticeMsgData(login: Login, batch: InAppMessage[]) {
    // One that can't be stored would fail every later write.
    for (const { id, type, create_time, source, message } of batch.filter(isStorable)) {
      login.noticeMsgDataList[id] = {
        id: Number(id),
        type: type ?? null,
        body_type: bodyTypeOf(source),
        create_time: Number(create_time) || 0,
        source,
        message: message ?? {},
      }
    }
    login.writing = login.writing.then(() => this.onNoticeMsgEnd(login))
  }

  private async onNoticeMsgEnd(login: Login) {
    const dataList = login.noticeMsgDataList
    const ids = Object.values(dataList).map(({ id }) => id)
    if (login !== this.login) return
    if (ids.length) {
      login.noticeMsgDataList = {}
      const { code } = await login.noticeSqlite.InsertNoticeData({ dataList })
      if (code) login.noticeMsgDataList = { ...dataList, ...login.noticeMsgDataList }
      else if (login === this.login) {
        for (const window of runtime.windows.all()) window.fire('RefreshMessageList')
        void post(
          'message-receive.html',
          { ids: ids.sort((one, other) => one - other) },
          { silent: true, changes: false },
        )
      }
    }
    await login.noticeSqlite.RefreshTotalUnreadCount()
  }
}

const isStorable = (message: InAppMessage | null) => message?.source && /^\d{1,15}$/.test(`${message.id}`)

function onClickNotification(jumpInfo?: JumpTarget) {
  if (jumpInfo) void openTarget(jumpInfo)
}
