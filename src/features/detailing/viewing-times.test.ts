import { expect, test } from 'vitest'
import { CallManagerData } from '../../records/calls.ts'
import { DetailingContent } from '../../records/detailing.ts'
import { ViewingTimes } from './viewing-times.ts'

const call = new CallManagerData().with({ partyCode: 'D1', eventId: 'EV1' })
const content = (contentID: string) => new DetailingContent().with({ contentID, mimeType: 'pdf' })

/** Pages in their order, each with the seconds for which it is shown, and "+" or "-" when it is liked or disliked. */
test.each<[what: string, pages: string, booked: string]>([
  ['seconds are whole', 'A9.999', 'A 9'],
  ['visits add up, in the order of the first', 'A5 B3 A4', 'A 9, B 3'],
  ['a like stays with its page', 'A1+ B2 C3-', 'A 1 true, B 2, C 3 false'],
  ['a later mark holds, and one that is taken back leaves none', 'A1+ A1- B1+ B1!', 'A 2 false, B 2'],
  ['nothing shown', '', ''],
])('%s', (_, pages, booked) => {
  let now = 1_000_000
  const times = new ViewingTimes(call, 'E1', () => now)
  for (const [, id = '', seconds, mark] of pages.matchAll(/([A-Z])([\d.]+)([-+!]?)/g)) {
    const page = content(id)
    times.show(page)
    now += Number(seconds) * 1000
    if (mark) times.like(page, mark === '!' ? undefined : mark === '+')
  }
  const records = times.take()
  const texts = records.map(({ contentID, timeSpent, likeStatus }) =>
    `${contentID} ${timeSpent} ${likeStatus ?? ''}`.trim(),
  )
  expect(texts.join(', ')).toBe(booked)
  for (const record of records)
    expect(record).toMatchObject({ customerCode: 'D1', eventId: 'EV1', employeeCode: 'E1', contentType: 'pdf' })
  now += 5000
  expect(times.take()).toEqual([])
  // A page that is shown again has told its like already.
  times.show(content('A'))
  expect(times.take().map(({ likeStatus }) => likeStatus)).toEqual([undefined])
})
