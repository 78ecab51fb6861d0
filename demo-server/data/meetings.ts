import { addDays } from '../../src/framework/days.ts'
import type { Area } from '../data.ts'
import { table } from '../text-table.ts'
import { people } from './people.ts'

/** Activities that somebody has raised, with the days until they are due. */
const activities = table(
  'id to by days level status title',
  `
  A1  E1  E3  0   101  101  Send the stock list of Lotus Medicals
  A2  E1  E3  4   102  102  Collect feedback on the new Corvelin pack
  A3  E3  E1  2   101  101  Approve the budget of the Heart Check Camp
  A4  E1  E2  12  103  101  Share the route plan of Nilganga
  A5  E2  E3  1   102  101  Prepare the meeting with City Hospital
  A6  E1  E3  -6  103  103  Return the old brochures
  A7  E4  E3  9   102  101  Check the shelf space at Star Medicals`,
)

const messages = table(
  'activity by hours text',
  `
  A1  E3  30  Please send it before noon, the depot is waiting.
  A1  E1  28  I count this evening.
  A1  E3  3   Any news?
  A2  E3  50  How do the doctors like the new pack?
  A2  E1  26  Most like it. Two ask for a smaller one.
  A3  E1  5   The hall costs 4500. May I book it?`,
)

const invitations = table(
  'subject host to days from until',
  `
  Review of the month      E3  E1/E2     1  9.5   10.25
  New price list           E3  E1/E2/E4  3  15    16
  Planning of the camps    E1  E3        2  11    11.5`,
)

const nameOf = (code: string): string => people.find(person => person.code === code)?.firstName ?? ''

export const rows: Area = (today, isNew) => ({
  ...(isNew && {
    server_activity: activities.map(({ id, to, by, days, level, status, title }) => ({
      caseid: id,
      activitytitle: title,
      owner: by,
      assignto: to,
      raisedby: by,
      startdate: addDays(today, -7),
      targetdate: addDays(today, +days),
      resolution: `ACTIVITY_RESOLUTION${level}`,
      status: `ACTIVITY_STATUS${status}`,
    })),
    server_activity_follower: activities.flatMap(({ id, to, by }) =>
      Object.entries({ ASSIGNTO: to, RAISEDBY: by }).map(([followerType, code]) => ({
        id: `${id}-${code}`,
        caseid: id,
        followerType,
        followercode: code,
        followername: nameOf(code),
        followstatus: 'ACTIVE',
        unReadMessageCount: messages.filter(({ activity, by }) => activity === id && by !== code).length % 3,
      })),
    ),
    server_activity_message: messages.map(({ activity, by, hours, text }, i) => ({
      id: `ME${i + 1}`,
      chatId: activity,
      fromUserCode: by,
      messageContent: text,
      messageOrderNo: i + 1,
      dateTime: new Date(today.getTime() + (10 - +hours) * 3_600_000),
    })),
    server_invitation: invitations.flatMap(({ subject, host, to, days, from, until }, i) =>
      to.split('/').map(code => ({
        attendeeID: `IN${i + 1}-${code}`,
        attendeeCode: code,
        attendeeName: nameOf(host),
        subject,
        designation: [host, ...to.split('/')].map(nameOf).join(', '),
        startDate: addDays(today, +days),
        startTime: new Date(addDays(today, +days).getTime() + +from * 3_600_000),
        endTime: new Date(addDays(today, +days).getTime() + +until * 3_600_000),
        attendeeStatus: 'PENDING',
      })),
    ),
  }),
})
