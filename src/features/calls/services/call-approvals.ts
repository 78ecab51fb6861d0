import { insertRow } from '../../../business/rows/stamped-rows.ts'
import { toStartOfDay } from '../../../framework/dates.ts'
import { within } from '../../../framework/days.ts'
import { newPrefixedRecordId } from '../../../framework/ids.ts'
import type { Services } from '../../../framework/services.ts'
import { sql } from '../../../framework/sql.ts'
import { CallManagerApprovalData, CallManagerData } from '../../../records/calls.ts'

const question = 'Calls on this day need an approval. Do you want to send a request?'

/** A territory's leave to make unplanned calls on a day. */
export const callApprovalServices: Services = {
  async 'CUSTOMER_MET_APPROVAL_DETAILS*'(context, db) {
    const { accountManagerCode, startDate } = context.input(CallManagerData, 'CALL_MANAGER_APPROVAL_DATA') ?? {}
    const approval =
      startDate &&
      (await db.first(
        CallManagerApprovalData,
        sql`select * from sfa_call_approval
          where accountmanagercode = ${accountManagerCode} and ${within('startdate', startDate)}
          order by status = 'ap001' desc, createdon desc`,
      ))
    if (approval) context.addOutputData('CALL_MANAGER_APRROVAL_LIST', approval)
    else context.refuse(question)
  },

  async 'APPROVAL_SAVE_DETAILS*'(context, db) {
    const { accountManagerCode, startDate } = context.input(CallManagerData, 'CALL_MANAGER_APPROVAL_DATA') ?? {}
    const { employeeCode, userName: employeeName } = context.session
    const request = new CallManagerApprovalData().with({
      approvalId: newPrefixedRecordId('ID'),
      accountmanagerCode: accountManagerCode,
      startDate: startDate && toStartOfDay(startDate),
      status: 'ap003',
      employeeCode,
      employeeName,
      versionNo: 0,
    })
    await db.write([insertRow('sfa_call_approval', request, context)])
  },
}
