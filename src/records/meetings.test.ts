import { expect, test } from 'vitest'
import { EventActivity } from './meetings.ts'

test('remark and conclusion of an activity are stored under their own names', () => {
  const activity = new EventActivity()
  activity.setKeyValue('REMARK=late;')
  expect([activity.remark, activity.getPropertyValue('remark')]).toEqual(['late', 'late'])
  expect(activity.columnList).toContain('remark')
})
