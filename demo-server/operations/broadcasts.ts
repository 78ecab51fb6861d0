import type { ServiceAreas } from '../../src/framework/services.ts'
import { Broadcasting } from '../../src/records/messages.ts'

/** What the firm tells its people: "CT005" runs along the foot of their day, the rest waits behind the notice. */
const broadcasts = [
  { type: 'CT005', status: 'Samples are handed out on Friday at the depot.', timeInSeconds: 12 },
  { type: 'CT001', status: 'The new price list holds from next month on.' },
]

export const operations: ServiceAreas = {
  CALL_MANAGER: async () => ({
    GET_NOTIFICTION_DETAILS(context) {
      context.addOutputListData(
        'NOTIFICATION_DETAILS_OUTPUT_LIST',
        broadcasts.map(broadcast => new Broadcasting().with(broadcast)),
      )
    },
  }),
}
