import { stepMonth } from '../../src/framework/month-grid.ts'
import type { Area } from '../data.ts'
import { items, parcelOf } from './materials.ts'
import { dealers, hospitals } from './parties.ts'
import { people } from './people.ts'
import { areas, centreOf } from './places.ts'

const representatives = people.filter(({ role }) => role === 'MR')

/** The shops of two quarters, which Kiran visits on one tour. */
export const beats = areas.slice(0, 10).flatMap(({ code, name }, i, all) => {
  const next = all[i + 1]
  return i % 2 || !next ? [] : [{ code: `BT-${code}`, name: `${name} Beat`, areas: [code, next.code] }]
})

export const rows: Area = today => {
  const next = stepMonth(today, 1)
  return {
    sfa_callplanning_lock_config: ['MR', 'ABM'].map(roleCode => ({ id: `LC-${roleCode}`, roleCode, configDate: 28 })),
    sfa_customer_grouping: [
      ...representatives.map(({ territory, town }) => ({
        groupID: `GH-${town}`,
        groupName: 'Hospitals',
        groupType: 'Hospital',
        accountManagerCode: territory,
        divisionCode: 'DIV1',
        ...centreOf(`${town}1`),
      })),
      ...beats.map(({ code, name }) => ({
        groupID: code,
        groupName: name,
        groupType: 'Chemist',
        accountManagerCode: 'AM4',
        divisionCode: 'DIV2',
        // Kiran lives in Kesarpur.
        stationType: code.startsWith('BT-KSP') ? 'stmode001' : 'stmode002',
        ...centreOf(code.slice(3)),
      })),
    ].map(group => ({ ...group, status: 'Active', approvalStatus: 'Approved' })),
    sfa_customer_grouping_map: [
      ...hospitals.map(({ code, area }) => ({ groupID: `GH-${area.slice(0, 3)}`, customerCode: code })),
      ...beats.flatMap(beat =>
        dealers
          .filter(({ area }) => beat.areas.includes(area))
          .map(({ code }) => ({ groupID: beat.code, customerCode: code })),
      ),
    ].map(member => ({ ...member, status: 'Active' })),
    // An area for each day of the week.
    sfa_weekly_planner: representatives.flatMap(({ territory, town }) =>
      areas
        .filter(area => area.town === town)
        .flatMap(({ code }, i) =>
          [1, 2, 3, 4, 5].map(week => ({
            id: `WP-${code}-${week}`,
            accountManagerCode: territory,
            groupID: `GR-${code}`,
            week: `WK0${week}`,
            day: `WD${i + 1}`,
          })),
        ),
    ),
    // What is planned for next month comes early.
    sfa_mm_item_master_dispatch: representatives.flatMap(person =>
      items.slice(0, 7).map(item => ({
        ...parcelOf(person, item, next),
        dispatchDate: today,
        receivedDate: today,
        dispatchQuantity: 40,
        receivedQuantity: 40,
        status: 'Received',
      })),
    ),
  }
}
