import { expect, test } from 'vitest'
import { business } from '../src/business/index.ts'
import { Database } from '../src/framework/database.ts'
import { addDays, getToday } from '../src/framework/days.ts'
import { openSqlite } from '../src/platform/sqlite-client.ts'
import type { Feature } from '../src/shell/features.ts'
import { AnyRequest } from './any-request.ts'
import { fillTerritory } from './territory.ts'

const areas: Record<string, Feature> = {
  ...import.meta.glob<Feature>('../src/features/*/index.ts', { eager: true, import: 'feature' }),
  '../src/business/index.ts': business,
}

/** A representative, the manager and a seller of the demo firm. */
const askers = [
  { employee: 'E1', territory: 'AM1', partyType: 'Customer', party: 'DR03', event: 'TD-DR02' },
  { employee: 'E3', territory: 'AM3', partyType: 'Customer', party: 'DR03', event: 'TD-DR02' },
  { employee: 'E4', territory: 'AM4', partyType: 'Chemist', party: 'RT02', event: 'TD-DR02' },
]

/** What each of them wants to know: of a party today and in a year, and of all parties in a year. */
const questions = askers.flatMap(asker => [
  { asker, days: 0 },
  { asker, days: 365 },
  { asker: { ...asker, party: '', event: '' }, days: 365 },
])

/** In milliseconds. Reports and the plan of a whole month are more work: people wait longer for them. */
const limitOf = (area: string, service: string): number =>
  area === 'reports' || service === 'INSERT_WEEKLY_PLANNER_FOR_MONTH_SERVICE*' ? 300 : 150

test('the slowest service of each area in a large territory', async () => {
  const db = new Database(await openSqlite('services-bench'))
  await fillTerritory(db)
  const late: string[] = []
  for (const [path, { services = {} }] of Object.entries(areas)) {
    const area = path.split('/').at(-2) ?? ''
    let slowest = { id: '', time: 0, limit: 1 }
    for (const load of Object.values(services))
      for (const [id, service] of Object.entries(await load()))
        for (const { asker, days } of questions) {
          const times: number[] = []
          // The first answer waits for the storage, too, which isn't the service's fault.
          for (let i = 0; i < 2; i++) {
            const request = new AnyRequest(asker, addDays(getToday(), -days), getToday())
            const start = performance.now()
            // Some refuse what no screen would ask.
            await Promise.resolve(service(request, db)).catch(() => {})
            times.push(performance.now() - start)
          }
          const measured = { id, time: Math.min(...times), limit: limitOf(area, id) }
          if (measured.time / measured.limit > slowest.time / slowest.limit) slowest = measured
        }
    const { id, time, limit } = slowest
    if (!id) continue
    console.log(`The slowest of ${area}: ${time.toFixed()} ms, limit ${limit}: ${id}`)
    if (time > limit) late.push(id)
  }
  expect(late).toEqual([])
})
