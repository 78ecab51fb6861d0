import { ListValue } from '../../../framework/records/foundation.ts'
import type { Services } from '../../../framework/services.ts'
import { sql } from '../../../framework/sql.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { listValues } from '../../../shell/list-values.ts'

/** What the user chooses from while a call is started or saved. */
export const callChoiceServices: Services = {
  async 'CALL_TYPE_LIST*'(context, db) {
    context.addOutputListData('CALL_TYPE_LIST', await listValues(db, 'CALL_TYPE'))
    const call = context.input(CallManagerData, 'CALL_MANAGER_DATA')
    const stored = await db.select(
      ListValue,
      sql`select value.* from cm_event event join fw_list_value value on value.domain = 'CALL_TYPE'
        and value.code = event.calltype collate nocase where event.eventid = ${call?.eventId}`,
    )
    context.addOutputListData('JCC_CALL_TYPE_LIST', stored)
  },

  async 'UNLISTED_DOCTOR_AND_CHEMIST_ONLOAD*'(context, db) {
    context.addOutputListData('UNLISTED_CUSTOMER_TYPE_LIST', await listValues(db, 'UNLISTED_CUSTOMER_TYPE'))
    context.addOutputListData('SPECIALITY_LIST_DATA', await listValues(db, 'SPECIALITY'))
  },
}
