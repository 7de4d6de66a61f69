import { VEXA_FOLLOW_VIEW, VEXA_INDEX_VIEW } from '@/core/settings'
import { plusStorageSetItem } from '@/core/storage'
import { getAccountInfoData, getLoginState } from '@/core/user_records'
import type { InAppMessage } from '@/widgets/chat/push_message'
import type { JumpTarget } from '@/navigation/jump'
import { VexaPlugin } from '@/navigation/plugin_vexa'
import { runtime, type SelectAnswer, type SqlStatement, type SqlValue } from '@/runtime'

const MSG_DB_NAME = 'msg_%s.db'
const MSG_TABLE_NAME = 'msg_notice'
const MSG_DB_CREATE_SQL =
  `CREATE TABLE IF NOT EXISTS ${MSG_TABLE_NAME} (id INTEGER PRIMARY KEY, type INTEGER, body_type TEXT, ` +
  'create_time INTEGER, source TEXT, message TEXT, unread INTEGER DEFAULT 1)'

/** The sender; its name is that of the conversation. */
export type NoticeSource = InAppMessage['source']

export interface NoticeButton extends JumpTarget {
  name: string
}

export interface NoticeBody {
  /** With an icon: 1 the picture alone, 2 the text with a small picture. Otherwise the text alone. */
  style?: number | string
  title?: string
  /** Markup. */
  content?: string
  icon?: string
  btn?: NoticeButton[]
}

export interface NoticeMessage {
  id: number
  type: number | null
  /** The key of its conversation. */
  body_type: string
  create_time: number
  source: NoticeSource
  message: NoticeBody
}

/** The newest message of a conversation. */
export interface ConversationSummary extends NoticeMessage {
  last_time: number
  total_unread: number
}

export interface DetailOptions {
  bodyType: string
  /** From 1. */
  page: number
  pageSize?: number
  /** The message that the pages are counted from, so that later arrivals don't shift them. */
  newest?: Pick<NoticeMessage, 'create_time' | 'id'>
}

export const bodyTypeOf = ({ type, id }: NoticeSource) => `${type}_${id}`

/** The database of the user; none while nobody is logged in. */
export function userDbName() {
  const account = getLoginState() && getAccountInfoData().account
  return account ? MSG_DB_NAME.replace('%s', () => account) : undefined
}

export function publishUnreadTotal(unreadTotal: number) {
  plusStorageSetItem('FollowUnreadMsgTotal', `${unreadTotal}`)
  for (const id of [VEXA_FOLLOW_VIEW, VEXA_INDEX_VIEW])
    runtime.windows.find(id)?.fire('RefreshFollowUnreadTotal', { unreadTotal })
}

/** The store of the user, if one is logged in. */
export function openUserStore() {
  const dbName = userDbName()
  if (!dbName) return
  const store = new VexaLocationNoticeSqlite()
  store.InitSqlite({ dbName })
  return store
}

/** One account's in-app messages. Nothing rejects: a failure is an answer with a code other than 0. */
export class VexaLocationNoticeSqlite {
  dbName = ''
  tableName = ''
  private table?: Promise<void>

  InitSqlite({ dbName }: { dbName: string }) {
    this.dbName = dbName
    this.tableName = MSG_TABLE_NAME
    this.table = this.createTable()
  }

  /** A message that is there already is replaced, and unread again. */
  InsertNoticeData({ dataList }: { dataList: Record<number, NoticeMessage> }) {
    const sql = `INSERT OR REPLACE INTO ${this.tableName} (id, type, body_type, create_time, source, message)
      VALUES (?, ?, ?, ?, ?, ?)`
    return this.execute(
      Object.values(dataList)
        .sort((one, other) => one.id - other.id)
        .map(({ id, type, body_type, create_time, source, message }) => ({
          sql,
          params: [id, type, body_type, create_time, JSON.stringify(source), JSON.stringify(message)],
        })),
    )
  }

  DeleteNoticeData({ bodyType }: { bodyType: string }) {
    return this.execute([{ sql: `DELETE FROM ${this.tableName} WHERE body_type = ?`, params: [bodyType] }])
  }

  MarkAsRead({ bodyType }: { bodyType: string }) {
    const sql = `UPDATE ${this.tableName} SET unread = 0 WHERE body_type = ?`
    return this.execute([{ sql, params: [bodyType] }])
  }

  /** The newest conversation first. Of two messages of the same second, the greater id is the newer. */
  SelectMsgBodyList() {
    return this.selectMessages<ConversationSummary>(
      `SELECT *, create_time AS last_time FROM ${this.tableName} JOIN (
        SELECT id, ROW_NUMBER() OVER (PARTITION BY body_type ORDER BY create_time DESC, id DESC) AS place,
          SUM(unread) OVER (PARTITION BY body_type) AS total_unread
        FROM ${this.tableName}
      ) USING (id) WHERE place = 1 ORDER BY last_time DESC, id DESC`,
    )
  }

  /** The newest message first. Only page 1 comes with the count of the conversation's messages. */
  async SelectMsgDetail({ bodyType, page, pageSize = 20, newest }: DetailOptions) {
    const totalCount = page === 1 ? ((await this.count('body_type = ?', [bodyType])) ?? 0) : null
    const bound = newest ? [newest.create_time, newest.id] : []
    const answer = await this.selectMessages<NoticeMessage>(
      `SELECT * FROM ${this.tableName} WHERE body_type = ? ${newest ? 'AND (create_time, id) <= (?, ?)' : ''}
        ORDER BY create_time DESC, id DESC LIMIT ? OFFSET ?`,
      [bodyType, ...bound, pageSize, (page - 1) * pageSize],
    )
    return { ...answer, totalCount }
  }

  /** Tells the tab pages, unless the account has logged out meanwhile. */
  async RefreshTotalUnreadCount() {
    const total = await this.count('unread > 0')
    if (total !== undefined && this.dbName === userDbName()) publishUnreadTotal(total)
  }

  private async createTable() {
    const { dbName, tableName } = this
    const { code } = await VexaPlugin.CreateDatabaseTable({ dbName, tableName, createSql: MSG_DB_CREATE_SQL })
    // The next operation tries again.
    if (code) this.table = undefined
  }

  private async execute(sqlList: SqlStatement[]) {
    await (this.table ??= this.createTable())
    return VexaPlugin.ExecSQL({ dbName: this.dbName, sqlList })
  }

  private async select<Row>(sql: string, params?: SqlValue[]) {
    await (this.table ??= this.createTable())
    return new Promise<SelectAnswer<Row>>((resolve) =>
      VexaPlugin.SelectSQL({ dbName: this.dbName, sql, params }, resolve),
    )
  }

  private async count(condition: string, params?: SqlValue[]) {
    const sql = `SELECT COUNT(*) AS total FROM ${this.tableName} WHERE ${condition}`
    return (await this.select<{ total: number }>(sql, params)).selectDataList[0]?.total
  }

  private async selectMessages<Row extends NoticeMessage>(sql: string, params?: SqlValue[]) {
    const answer = await this.select<{ source: string; message: string }>(sql, params)
    const selectDataList = answer.selectDataList.map(
      (row) => ({ ...row, source: JSON.parse(row.source), message: JSON.parse(row.message) }) as Row,
    )
    return { ...answer, selectDataList }
  }
}
