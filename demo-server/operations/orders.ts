import type { ServiceAreas } from '../../src/framework/services.ts'
import { sql } from '../../src/framework/sql.ts'
import { CallManagerData } from '../../src/records/calls.ts'
import { UserSmsManagerData } from '../../src/records/firm-settings.ts'

export const operations: ServiceAreas = {
  'FMCG*': async () => ({
    /** Keeps the code that the party would get; the demo firm sends no text messages. */
    async PURCHASE_ORDER_SEND_OTP(context, db) {
      const receiverId = context.input(CallManagerData, 'CALL_DETAILS')?.partyCode
      if (!receiverId) return context.refuse('The order has no party.')
      const code = 1000 + ((crypto.getRandomValues(new Uint32Array(1))[0] ?? 0) % 9000)
      await db.write([
        sql`create table if not exists server_text_message(received integer, receiver text, body text)`,
        sql`insert into server_text_message values(${Date.now()}, ${receiverId}, ${String(code)})`,
      ])
      context.addOutputData('USER_SMS_MANAGER_DATA', new UserSmsManagerData().with({ id: BigInt(code), receiverId }))
    },
  }),
}
