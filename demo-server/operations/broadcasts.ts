import type { ServiceAreas } from '../../src/framework/services.ts'
import { sql } from '../../src/framework/sql.ts'
import { Broadcasting, BroadcastViewDetails } from '../../src/records/messages.ts'

/** What the firm tells its people: "CT005" runs along the foot of their day with its status, the rest is new until it is read. */
const broadcasts: Partial<Broadcasting>[] = [
  {
    id: 'BC1',
    type: 'CT005',
    description: 'Samples on Friday',
    status: 'Samples are handed out on Friday at the depot.',
    content: 'Samples are handed out on Friday at the depot. Please bring your stock list.',
    timeInSeconds: 12,
  },
  { id: 'BC2', type: 'CT001', description: 'New price list', filename: 'price-list.pdf', filetype: 'application/pdf' },
  { id: 'BC3', type: 'CT001', description: 'Brand of the month', filename: 'brand.svg', filetype: 'image/png' },
]

const table = sql`create table if not exists server_broadcast_view(broadcast text, employee text, viewed integer,
  primary key(broadcast, employee))`

export const operations: ServiceAreas = {
  CALL_MANAGER: async () => ({
    async GET_NOTIFICTION_DETAILS(context, db) {
      await db.write([table])
      const views = await db.rows(
        sql`select broadcast from server_broadcast_view where employee = ${context.session.employeeCode}`,
      )
      const seen = new Set(views.map(({ broadcast }) => broadcast))
      context.addOutputListData(
        'NOTIFICATION_DETAILS_OUTPUT_LIST',
        broadcasts.map(({ ...broadcast }) =>
          new Broadcasting().with({ status: seen.has(broadcast.id ?? '') ? 'Viewed' : undefined, ...broadcast }),
        ),
      )
    },
  }),
  BROAD_CASTING: async () => ({
    async GET_BRAODCASTING_VIEWED_DETAILS(context, db) {
      const { id } = context.input(BroadcastViewDetails, 'VIEWED_CASTING_DETAILS_INPUT') ?? {}
      await db.write([
        table,
        sql`insert or ignore into server_broadcast_view values(${id}, ${context.session.employeeCode}, ${Date.now()})`,
      ])
    },
  }),
}
