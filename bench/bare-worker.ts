import init, { type Database } from '@sqlite.org/sqlite-wasm'

/** SQLite in a worker with nothing around it: the measure for the client's own database access. */
let db: Database
addEventListener('message', async ({ data }: MessageEvent<{ sql: string; bind?: string[] }>) => {
  if (!db) {
    const sqlite = await init()
    const pool = await sqlite.installOpfsSAHPoolVfs({ name: 'bare', directory: '/bare' })
    db = new pool.OpfsSAHPoolDb('/bare')
    db.exec('pragma locking_mode=exclusive; pragma journal_mode=truncate; pragma cache_size=-32768')
  }
  const options = { sql: data.sql, rowMode: 'object', returnValue: 'resultRows' } as const
  postMessage(db.exec(data.bind ? { ...options, bind: data.bind } : options))
})
