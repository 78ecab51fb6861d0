import { saveOrderVisit } from '../../../business/orders/order-visit.ts'
import type { FrameworkContext } from '../../../framework/context.ts'
import type { Database } from '../../../framework/database.ts'
import type { Services } from '../../../framework/services.ts'
import { Event, EventAttendees } from '../../../records/calendar.ts'
import { CallManagerData } from '../../../records/calls.ts'
import { storeViewingTimes } from './contents.ts'

/** Who is shown contents has been met. Answers the call's event, to which an order then belongs. */
async function saveShow(context: FrameworkContext, db: Database): Promise<void> {
  const event = context.input(Event, 'EVENT_DETAILS')
  if (!event) return context.refuse('The request names no visit.')
  const visit = await saveOrderVisit(context, db, event)
  await db.write([...visit, ...storeViewingTimes(context, event.eventID)])
  const attendeeId = context.input(EventAttendees, 'ATTENDEE_DETAILS')?.attendeeID
  context.addOutputData('CALL_DETAILS', new CallManagerData().with({ eventId: event.eventID, attendeeId }))
}

/** Module "FMCG". */
export const tradeShows: Services = { 'EDETAILING_SAVE_SERVICE*': saveShow }
