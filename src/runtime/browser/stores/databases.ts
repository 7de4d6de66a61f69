import initSqlJs, { type Database, type SqlJsStatic } from 'sql.js'
import wasm from 'sql.js/dist/sql-wasm-browser.wasm?url'
import type {
  ExecOption,
  SelectAnswer,
  SelectOption,
  SqlAnswer,
  SqlStatement,
  TableOption,
} from '@/runtime/types'
import { fetchWhole } from '../../modules'
import { openTable } from './table'

/**
 * The app's SQLite databases: whole files in the browser's own store, each with a stamp of its last change. All tabs share
 * them, so each piece of work begins with the file as it is.
 */
const askFiles = openTable('databases', 'files')
const stampOf = (name: string) => `${name} stamp`

interface Opened {
  database: Database
  stamp?: number
}
const opened = new Map<string, Opened>()

function drop(name: string) {
  const last = opened.get(name)
  opened.delete(name)
  // Whoever has just been given it still reads.
  setTimeout(() => last?.database.close())
}

let library: Promise<SqlJsStatic> | undefined
async function loadLibrary() {
  const binary = await fetchWhole(wasm)
  if (!binary.ok) throw new Error(`status ${binary.status}`)
  return initSqlJs({ wasmBinary: await binary.arrayBuffer() })
}

async function openDatabase(name: string): Promise<Opened> {
  // What couldn't be loaded is tried again.
  const { Database } = await (library ??= loadLibrary().catch((error) => {
    library = undefined
    throw error
  }))
  const stamp = await askFiles<number | undefined>('readonly', (files) => files.get(stampOf(name)))
  const last = opened.get(name)
  if (last && last.stamp === stamp) return last
  const file = await askFiles<Uint8Array | undefined>('readonly', (files) => files.get(name))
  drop(name)
  const mine = { database: new Database(file), stamp }
  opened.set(name, mine)
  return mine
}

let lastChange: Promise<unknown> = Promise.resolve()

/** One change after the other: of this tab, and where the browser can do that, of all. */
function inTurn<Result>(name: string, work: () => Promise<Result>): Promise<Result> {
  const change = lastChange.then(() =>
    navigator.locks ? navigator.locks.request(`database ${name}`, work) : work(),
  )
  lastChange = change.catch(() => {})
  return change
}

export async function createTable({ dbName, tableName, createSql }: TableOption): Promise<SqlAnswer> {
  const sql = 'SELECT 1 FROM sqlite_master WHERE type = ? AND name = ?'
  const { selectDataList } = await select({ dbName, sql, params: ['table', tableName] })
  return selectDataList.length ? { code: 0 } : execute({ dbName, sql: createSql })
}

/** All of the work is done and kept, or none of it. */
export const execute = (option: ExecOption): Promise<SqlAnswer> =>
  inTurn(option.dbName, async () => {
    const mine = await openDatabase(option.dbName)
    try {
      for (const statement of 'sqlList' in option ? option.sqlList : [option]) run(mine.database, statement)
      const file = mine.database.export()
      mine.stamp = Math.random()
      await askFiles('readwrite', (files) => {
        files.put(mine.stamp, stampOf(option.dbName))
        return files.put(file, option.dbName)
      })
    } catch (error) {
      drop(option.dbName)
      throw error
    }
    return { code: 0 }
  })

export async function select<Row>(option: SelectOption): Promise<SelectAnswer<Row>> {
  const { database } = await openDatabase(option.dbName)
  return { code: 0, selectDataList: read(database, option) as Row[] }
}

/** One statement only: what follows it is never carried out. */
const run = (database: Database, { sql, params = [] }: SqlStatement) => database.run(sql, params)

function read(database: Database, { sql, params = [] }: SqlStatement) {
  const statement = database.prepare(sql, params)
  try {
    const rows = []
    while (statement.step()) rows.push(statement.getAsObject())
    return rows
  } finally {
    statement.free()
  }
}
