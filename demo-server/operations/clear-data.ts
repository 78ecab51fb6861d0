import { ClearData } from '../../src/framework/records/security.ts'
import type { Services } from '../../src/framework/services.ts'
import { sql } from '../../src/framework/sql.ts'

export const open: Services = {
  /** Whether the user may empty the phone, as the firm's setting says. */
  async USER_CLEAR_DATA_SYNC_BUTTON_ENBLE_SERVICE(context, db) {
    const allowed = await db.value(
      sql`select value from fw_system_parameter where module = 'SECURITY' and key = 'CLEAR_DATA'`,
    )
    const { userID: userId } = context.header
    context.addOutputData('CLEAR_DATA_DETAILS', new ClearData().with({ userId, isVisible: allowed === 'true' }))
  },
}
