import type { Area } from '../data.ts'
import { chemists } from './parties.ts'
import { areas, centreOf } from './places.ts'

const territories = { KSP: 'AM1', NLG: 'AM2' }

export const rows: Area = () => ({
  cm_phone: chemists.map(({ code, n }) => ({
    addressOwnerType: 'Chemist',
    addressOwnerID: code,
    phoneNo: `90000008${String(n).padStart(2, '0')}`,
  })),
  // Routes along the hospitals of a town.
  sfa_customer_grouping: Object.entries(territories).map(([town, accountManagerCode]) => ({
    groupID: `RO-${town}`,
    groupName: `${areas.find(area => area.town === town)?.name} Route`,
    groupType: 'Hospital',
    accountManagerCode,
    divisionCode: 'DIV1',
    ...centreOf(`${town}1`),
    status: 'Active',
    approvalStatus: 'Approved',
  })),
})
