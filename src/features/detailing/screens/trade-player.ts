import { buildOrderCallEvent } from '../../../business/orders/order-event.ts'
import { positionOf } from '../../../platform/places.ts'
import type { MoleculeData } from '../../../records/brands.ts'
import { CallManagerData } from '../../../records/calls.ts'
import type { ContentTrp } from '../../../records/detailing.ts'
import { getLoggedInEmployee } from '../../../shell/employee.ts'
import { EDetailingPlayerScreen } from './player.ts'
import { sendTimes } from './save-viewing-times.ts'

/** Shows a party of the trade the brands of one molecule, while it orders. */
export class FmcgEDetailingScreen extends EDetailingPlayerScreen {
  constructor(call: CallManagerData, molecule: MoleculeData, start: () => void) {
    let last = Promise.resolve()
    const save = async (times: readonly ContentTrp[]): Promise<void> => {
      const visit = { call, employee: getLoggedInEmployee(), position: positionOf(call) }
      const { EVENT_DETAILS, ATTENDEE_DETAILS } = buildOrderCallEvent(visit)
      const data = { EVENT_DETAILS, ATTENDEE_DETAILS, CALL_DETAILS: call }
      const answer = await sendTimes(['FMCG', 'EDETAILING_SAVE_SERVICE'], times, data)
      const { eventId, attendeeId } = answer.output(CallManagerData, 'CALL_DETAILS') ?? {}
      if (answer.ok && eventId) call.with({ eventId, attendeeId })
    }
    super({
      screen: { call, promotedBrands: [], isDetailingOver: false, applyDetailedBrands() {} },
      molecule,
      start,
      // One after the other: the first gives the call its event.
      keep(times) {
        last = last.then(() => save(times))
        return last
      },
    })
  }
}
