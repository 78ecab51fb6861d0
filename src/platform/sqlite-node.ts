import { existsSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import init, { type Database, type Sqlite3Static } from '@sqlite.org/sqlite-wasm'
import type { SqlEngine } from './sql.ts'
import { SqlCore, sqlEngine } from './sql-core.ts'

let module: Promise<Sqlite3Static> | undefined

/** A database in memory; with a file, it starts from there and is kept there. */
export async function openSqlite(file?: string): Promise<SqlEngine> {
  module ??= init()
  const sqlite = await module
  sqlite.config.warn = () => {}
  const db = new sqlite.oo1.DB(':memory:', 'c')
  const core = new SqlCore(sqlite, db)
  if (file && existsSync(file)) fill(sqlite, db, readFileSync(file))

  let timer: NodeJS.Timeout | undefined
  const save = (): void => {
    clearTimeout(timer)
    timer = undefined
    if (!file || !core.written) return
    writeFileSync(`${file}.new`, sqlite.capi.sqlite3_js_db_export(db))
    renameSync(`${file}.new`, file)
    core.written = false
  }
  const signals = ['SIGINT', 'SIGTERM', 'SIGHUP'] as const
  const stop = (signal: NodeJS.Signals): void => {
    save()
    forget()
    process.kill(process.pid, signal)
  }
  const forget = (): void => {
    process.off('exit', save)
    for (const signal of signals) process.off(signal, stop)
  }
  if (file) {
    process.on('exit', save)
    for (const signal of signals) process.on(signal, stop)
  }

  return sqlEngine(
    async (operation, ...args) => {
      try {
        return core.perform(operation, args) as never
      } finally {
        if (file && core.written) timer ??= setTimeout(save, 200)
      }
    },
    async () => {
      save()
      forget()
      db.close()
    },
  )
}

function fill(sqlite: Sqlite3Static, db: Database, content: Uint8Array): void {
  const { capi, wasm } = sqlite
  const data = wasm.allocFromTypedArray(new Uint8Array(content))
  const flags = capi.SQLITE_DESERIALIZE_FREEONCLOSE | capi.SQLITE_DESERIALIZE_RESIZEABLE
  db.checkRc(capi.sqlite3_deserialize(db.pointer ?? 0, 'main', data, content.length, content.length, flags))
}
