import type { FrameworkContext } from '../src/framework/context.ts'
import type { Database, Row } from '../src/framework/database.ts'
import { notedChanges, valuesOf } from '../src/framework/record-sql.ts'
import { Sql, sql } from '../src/framework/sql.ts'
import type { SqlValue } from '../src/platform/sql.ts'
import { leaveOut, listOf, tellAgain } from './sync-entries.ts'
import { columnsOf, type TableName, tables } from './tables.ts'

// Campaigns and months are planned by one employee and decided on by others. Who has an older state of such a plan on the
// phone neither decides on it nor changes what was decided.

interface Judged {
  /** The column that says how far a row has come. */
  status: string
  /** The column that names the plan: what belongs to one is taken as a whole or not at all. */
  plan: string
  /** How users know the row's plan. */
  title: string
}

const campaign = `'campaign ' || ifnull((
  select campname from sfa_camp_master camp where camp.campcode = row.campcode), row.campcode)`

const judged: { [K in TableName]?: Judged } = {
  sfa_camp_activity_details: { status: 'campapprovalstatus', plan: 'id', title: campaign },
  sfa_camp_approval_status: { status: 'approverstatus', plan: 'campactid', title: campaign },
  sfa_callplanner_status: { status: 'processstatus', plan: 'id', title: `'plan of ' || row.month || '/' || row.year` },
}

const same = (a: Row, b: Row, column: string): boolean => `${a[column] ?? ''}` === `${b[column] ?? ''}`

/** A row as a phone sends it, and what the columns held that its user has changed. */
interface Sent {
  sent: Row
  before: Row | undefined
}

/** Whether the row was changed by somebody who doesn't know how it stands now. What the firm has already only comes again. */
function isLate(columns: string[], status: string, { sent, before }: Sent, stored: Row): boolean {
  const changes = columns.filter(column => !before || column in before)
  if (!sent.lastmodifiedon || changes.every(column => same(sent, stored, column))) return false
  const seen = { ...sent, ...before }
  const isDecision = !!before && status in before
  return !(isDecision ? columns : [status]).every(column => same(seen, stored, column))
}

/** Takes changes that come too late out of an upload. The phone gets the firm's rows back, and its user is told. */
export async function refuseLate(context: FrameworkContext, db: Database): Promise<void> {
  const lists = (Object.entries(judged) as [TableName, Judged][]).flatMap(([name, rule]) => {
    const records = context.inputListData.get(listOf(name)) ?? []
    const rows = records.map(record => ({ record, sent: valuesOf(record), before: notedChanges(record) }))
    return rows.length ? { name, ...rule, rows } : []
  })
  const late = new Map<SqlValue | undefined, string>()
  for (const { name, status, plan, title, rows } of lists) {
    const columns = [...columnsOf(tables[name]).keys()]
    for (const row of rows) {
      const { sent } = row
      const [stored] = await db.rows(
        sql`select *, ${new Sql(title)} as title from ${new Sql(name)} row where id = ${sent.id}`,
      )
      if (stored && isLate(columns, status, row, stored)) late.set(sent[plan], String(stored.title))
    }
  }
  if (!late.size) return
  for (const { name, plan, rows } of lists) {
    const refused = rows.filter(({ sent }) => late.has(sent[plan]))
    leaveOut(context, name, new Set(refused.map(({ record }) => record)))
    await db.write([
      tellAgain(name, sql`${new Sql(plan)} in (${[...late.keys()]})`),
      // Rows that the phone has added to the plan are deleted there.
      ...refused.map(
        ({ sent }) => sql`insert into fw_sync_delete_log(id, tablename, uniqueidcolumn, uniqueidvalue, status)
          select lower(hex(randomblob(8))), ${name}, 'id', ${sent.id}, 'Active'
          where not exists (select 1 from ${new Sql(name)} where id = ${sent.id})`,
      ),
    ])
  }
  for (const title of new Set(late.values()))
    context.notify(`The ${title} was changed or decided on meanwhile, so that your change wasn't taken.`)
}
