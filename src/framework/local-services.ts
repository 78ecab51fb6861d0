import { LOGIN_REFUSED } from './context.ts'
import { answerVersion, deviceAnswers, isApproved } from './devices.ts'
import { clientParts } from './execute.ts'
import type { RecordMaker } from './record.ts'
import { UserDevice } from './records/device.ts'
import { LoginData } from './records/security.ts'
import type { ServiceAreas } from './services.ts'
import { sql } from './sql.ts'
import { applyDeleteLog, querySyncLog } from './sync.ts'
import { synchronise } from './sync-run.ts'
import { answerUser, checkLogin, findUser, loginFault, newPersonRecord } from './users.ts'

/** The services that the framework itself answers, whatever the module; `records` loads the record classes. */
export const frameworkServices = (records: () => Promise<RecordMaker>): ServiceAreas => ({
  '': async () => ({
    async SECURITY_DO_LOGIN(context, db) {
      const login = context.input(LoginData, 'LOGIN_DATA')
      const user = await checkLogin(db, login?.userID, login?.password)
      if (user) await answerUser(context, db, user, await records())
      else context.refuse(await loginFault(db, login?.userID), LOGIN_REFUSED)
    },

    async SECURITY_USER_DETAILS(context, db) {
      const user = await findUser(db, context.header.userID)
      if (user) await answerUser(context, db, user, await records())
      else context.refuse('This user is not known here.')
    },

    CheckMobileAppVersion: answerVersion,

    async REGISTRATION_CHECK_DEVICE_STATUS(context, db) {
      const asked = context.input(UserDevice, 'DEVICE_DETAILS')
      const device = await db.first(
        UserDevice,
        sql`select * from fw_user_device where userid = ${context.header.userID} collate nocase
          and deviceid = ${asked?.deviceId}`,
      )
      // Without any rows the firm hasn't said anything of its phones.
      if (!device && !(await db.value(sql`select 1 from fw_user_device`))) return
      if (device) context.addOutputData('DEVICE_DETAILS', device)
      const state = !device ? 'unknown' : isApproved(device, new Date()) ? 'approved' : 'pending'
      context.end(...deviceAnswers[state])
    },
  }),
})

/**
 * Nothing in this client asks for these: entries of a firm's synchronisation and programs beside the client may. Only phones
 * have them, as on a server they would let everybody read and delete rows.
 */
export const phoneServicesForOtherCallers: ServiceAreas = {
  '': async () => ({
    async MOBILE_SYNCHRONIZATION(context) {
      const answer = await synchronise()
      for (const [key, value] of answer.outputData) context.addOutputData(key, value)
      context.returnStatus = answer.returnStatus
    },

    SYNC_DELETE_DOWNLOAD_SERVICE: applyDeleteLog,

    async USER_SYNC_LOG_DOWNLOAD_SERVICE(context, db) {
      const log = await querySyncLog(db)
      if (log) context.addOutputData('USER_SYNC_LOG_DATA', log)
    },

    async EMPLOYEE_RETRIEVE_SERVICE(context, db) {
      const make = await clientParts().records()
      const employees = await db.select(
        () => newPersonRecord(make, 'Employee'),
        sql`select * from hr_employee order by firstname`,
      )
      context.addOutputListData('QUERY_DATA_LIST', employees)
    },
  }),
}
