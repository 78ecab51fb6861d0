import { ListValue } from '../../src/framework/records/foundation.ts'
import type { ServiceAreas } from '../../src/framework/services.ts'
import { sql } from '../../src/framework/sql.ts'
import { CallManagerData } from '../../src/records/calls.ts'
import { EmailAddress } from '../../src/records/contact.ts'
import { ContentTrp, DetailingContent, EDetailingDownloadHistory } from '../../src/records/detailing.ts'
import { keepMail } from '../mail.ts'

export const operations: ServiceAreas = {
  CALL_MANAGER: async () => ({
    /** What the phones have received. */
    async 'E-DETAILING_DOWNLOAD_HISTORY_MAINTAINE'(context, db) {
      const lists = ['SAVE_HISTORY_ICON_INPUT_LIST', 'SAVE_HISTORY_CONTENT_INPUT_LIST']
      const entries = lists.flatMap(key => context.inputList(EDetailingDownloadHistory, key))
      await db.write([
        sql`create table if not exists server_download(received integer, entry text)`,
        ...entries.map(entry => sql`insert into server_download values(${Date.now()}, ${entry.getKeyValue()})`),
      ])
    },
    async SHARE_IMAGE_ONLOAD_SERVICE(context, db) {
      const { partyCode } = context.input(CallManagerData, 'CALL_MANAGER_DATA') ?? {}
      const { detailingCode } = context.input(ContentTrp, 'CONTENT_TRP') ?? {}
      context
        .addOutputListData(
          'CUSTOMER_EMAIL_ADDRESS',
          await db.select(EmailAddress, sql`select * from cm_email_address where addressownerid = ${partyCode}`),
        )
        .addOutputListData(
          'CONTENT_DETAILS_LIST',
          await db.select(
            DetailingContent,
            sql`select id, contentid, filename, detailingcode as resolution from sfa_detailing_content
              where detailingcode = ${detailingCode} and mimetype in ('Image', 'pdf')`,
          ),
        )
        .addOutputListData('LISTVALUE_COMPOSE_MAIL', [
          new ListValue().with({ dataType: '6', description: 'here is what we talked about.' }),
        ])
    },
    async INSERT_EDETAILING_MAIL(context, db) {
      const mail = context.input(DetailingContent, 'MAIL_DETAILS')
      if (!mail?.contentID) return context.refuse('The mail has no address.')
      const files = context.inputList(DetailingContent, 'CONTENT_DETAILS_LIST').map(({ fileName }) => fileName)
      const { contentID: receiver, detailingCode: subject, description: body } = mail
      await db.write(keepMail({ receiver, subject, body, files: files.join() }))
    },
  }),
}
