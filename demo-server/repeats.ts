import { ANSWERED_BEFORE, type FrameworkContext } from '../src/framework/context.ts'
import type { Database } from '../src/framework/database.ts'
import type { RecordMaker } from '../src/framework/record.ts'
import { ReturnMessage } from '../src/framework/records/foundation.ts'
import { sql } from '../src/framework/sql.ts'
import { readAnswer, writeAnswer } from '../src/framework/wire.ts'

/** So long a phone may ask again. */
const week = 7 * 86_400_000

export const prepareRepeats = (db: Database): Promise<unknown> =>
  db.write([sql`create table if not exists server_request(id text primary key, answer text, received integer)`])

/**
 * Does a request with an id once. A phone that hasn't heard the answer asks again under the same id: it gets the first
 * answer, marked as such.
 */
export async function doOnce(
  context: FrameworkContext,
  db: Database,
  make: RecordMaker,
  work: () => Promise<void>,
): Promise<void> {
  const id = `${context.session.userId} ${context.header.requestID}`
  const answer = await db.value(sql`select answer from server_request where id = ${id}`)
  if (answer !== null) {
    readAnswer(String(answer), context, make)
    context.returnStatus.messages.push(new ReturnMessage().with({ messageCode: ANSWERED_BEFORE }))
    return
  }
  await work()
  if (!context.ok) return
  const now = Date.now()
  await db.write([
    sql`delete from server_request where received < ${now - week}`,
    sql`insert into server_request values(${id}, ${writeAnswer(context)}, ${now})`,
  ])
}
