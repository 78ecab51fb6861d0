import './meetings.css'
import { PartyListScreen } from '../../../business/parties/party-list-screen.ts'
import { formatDate } from '../../../framework/dates.ts'
import { EventAttendees } from '../../../records/calendar.ts'
import { picture } from '../../../toolkit/icons.ts'
import { ask } from '../../../toolkit/message-box.ts'
import { element } from '../../../toolkit/widget.ts'
import { formatWidgetDate } from '../../../toolkit/widget-date.ts'
import { askServer } from '../activity-requests.ts'

/** What a line of an invitation says, in colour beside its caption. */
const value = (text = ''): HTMLElement => element('b', 'meeting-value', text)
const timeOf = (date: Date | undefined): string => (date ? formatDate(date, 'hh:mm a') : '')

/** The meetings to which the user is invited. */
export class AssignedMeetingScreen extends PartyListScreen<EventAttendees> {
  constructor() {
    const answer =
      (attendeeStatus: 'ACCEPTED' | 'CANCELLED', question: string) =>
      async ({ attendeeID, eventID }: EventAttendees): Promise<void> => {
        if (!(await ask(question))) return
        const invitation = new EventAttendees().with({ attendeeID, eventID, attendeeStatus })
        await askServer('ANSWER_ASSIGNED_MEETING', { ASSIGNED_MEETING: invitation })
        this.reload()
      }
    super({
      pageId: 'ASSIGNED_MEETING',
      title: 'Assigned Meetings',
      record: EventAttendees,
      load: () => askServer('GET_ASSIGNED_MEETING', {}),
      list: 'ASSIGNED_MEETING_LIST',
      empty: 'Meeting Invitation is not available for You',
      card: {
        lines: () => [],
        taps: {
          menu: {
            Accept: answer('ACCEPTED', 'Do you want to accept the meeting'),
            Cancel: answer('CANCELLED', 'Do you want to cancel the meeting'),
          },
        },
        more(card, { attendeeName, subject, designation, startDate, startTime, endTime }) {
          card.setCardLine(0, 'Host ', value(attendeeName))
          card.setCardLine(1, 'Subject ', value(subject))
          card.setCardLine(2, 'Participants ', value(designation && `${designation}.`))
          card.setCardLine(
            3,
            picture('resources/images/datePicker.png'),
            value(startDate && formatWidgetDate(startDate)),
          )
          card.setCardLine(
            4,
            picture('resources/images/alaramIcon.png'),
            value(`${timeOf(startTime)} - ${timeOf(endTime)}`),
          )
        },
      },
    })
  }
}
