import { expect, test } from 'vitest'
import { openSqlite } from '../platform/sqlite-node.ts'
import { Database } from './database.ts'
import { tuneSearch } from './indexes.ts'
import { Sql } from './sql.ts'

test("a phone gets the indexes that it lacks, once, and none beside the firm's own", async () => {
  const db = new Database(await openSqlite())
  await db.write(
    [
      'create table cm_event(eventid text primary key, partycode text, startdate integer)',
      'create table cm_event_attendees(attendeeid text primary key, eventid text, attendeecode text)',
      'create index of_the_firm on CM_EVENT(startDate, eventid)',
      "create index of_a_part on cm_event(partycode) where partycode > ''",
    ].map(text => new Sql(text)),
  )
  const plans = async (condition: string) =>
    (await db.rows(new Sql(`explain query plan select * from ${condition}`))).map(({ detail }) => detail)
  for (const _ of ['first download', 'next one']) await tuneSearch(db)
  const made = await db.rows(new Sql("select name from sqlite_master where type = 'index' and sql is not null"))
  expect(made).toHaveLength(4)
  expect(await plans('cm_event where partycode = 1')).toEqual([expect.stringMatching(/INDEX searched.*partycode=\?/)])
  expect(await plans('cm_event_attendees where eventid = 1 and attendeecode = 2')).toEqual([
    expect.stringMatching(/eventid=\? AND attendeecode=\?/),
  ])
})
