import initSqlJs, { type Database } from 'sql.js'
import wasm from 'sql.js/dist/sql-wasm-browser.wasm?url'
import type {
  ExecOption,
  SelectAnswer,
  SelectOption,
  SqlAnswer,
  SqlStatement,
  TableOption,
} from '@/runtime/types'
import { openTable } from './table'

/**
 * The app's SQLite databases, for all pages: they live in memory, and every change is kept as a whole
 * file in the browser's own store before it is reported as done.
 */
const open = new Map<string, Promise<Database>>()
const askFiles = openTable('databases', 'files')

function databaseOf(name: string): Promise<Database> {
  const database = open.get(name) ?? load(name)
  open.set(name, database)
  // What couldn't be loaded is tried again.
  database.catch(() => open.delete(name))
  return database
}

async function load(name: string) {
  const binary = await fetch(wasm)
  if (!binary.ok) throw new Error(`status ${binary.status}`)
  const { Database } = await initSqlJs({ wasmBinary: await binary.arrayBuffer() })
  return new Database(await askFiles<Uint8Array | undefined>('readonly', (files) => files.get(name)))
}

export async function createTable({ dbName, tableName, createSql }: TableOption): Promise<SqlAnswer> {
  const exists = (database: Database) =>
    read(database, {
      sql: 'SELECT 1 FROM sqlite_master WHERE type = ? AND name = ?',
      params: ['table', tableName],
    }).length > 0
  if (exists(await databaseOf(dbName))) return { code: 0 }
  return change(dbName, (database) => exists(database) || run(database, { sql: createSql }))
}

export const execute = (option: ExecOption) =>
  change(option.dbName, (database) => {
    for (const statement of 'sqlList' in option ? option.sqlList : [option]) run(database, statement)
  })

export const select = async <Row>(option: SelectOption): Promise<SelectAnswer<Row>> => ({
  code: 0,
  selectDataList: read(await databaseOf(option.dbName), option) as Row[],
})

/** All of the work is done and kept, or none of it. */
async function change(name: string, work: (database: Database) => void): Promise<SqlAnswer> {
  const database = await databaseOf(name)
  database.run('BEGIN')
  try {
    work(database)
    database.run('COMMIT')
  } catch (error) {
    database.run('ROLLBACK')
    throw error
  }
  try {
    await askFiles('readwrite', (files) => files.put(database.export(), name))
  } catch (error) {
    open.delete(name)
    throw error
  }
  return { code: 0 }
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
