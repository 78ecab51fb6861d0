import { hashPassword } from '../../src/framework/passwords.ts'
import type { Area } from '../data.ts'
import { table } from '../text-table.ts'
import { address } from './places.ts'

/** The firm's id, which the start page names, too. */
export const firm = 'umbrix'

/** The demo login is asha / demo123; the others have the same password. Meera leads them, Kiran sells to the trade. */
export const people = table(
  'id code firstName lastName role territory town division',
  `
  asha   E1  Asha   Rao   MR   AM1  KSP  DIV1
  ravi   E2  Ravi   Iyer  MR   AM2  NLG  DIV1
  meera  E3  Meera  Nair  ABM  AM3  KSP  DIV1
  kiran  E4  Kiran  Das   TSR  AM4  KSP  DIV2`,
)

const territories = { AM1: 'Kesarpur', AM2: 'Nilganga', AM3: 'Suvarna', AM4: 'Suvarna Trade' }
const roles = { MR: 'Medical Representative', ABM: 'Area Business Manager', TSR: 'Trade Representative' }

const hashed = hashPassword('demo123')

export const rows: Area = async today => {
  const startDate = new Date(today.getFullYear() - 2, 3, 1)
  const password = await hashed
  const status = 'Active'
  return {
    sec_user: people.map(({ id, code, firstName, lastName }) => ({
      userID: id,
      entityID: firm,
      employeeID: code,
      firstName,
      lastName,
      emailID: `${id}@${firm}.example`,
      status,
      userType: 'User',
      mobileChannel: true,
      startDate,
    })),
    sec_user_security: people.map(({ id }) => ({ userID: id, password, status })),
    hr_employee: people.map(({ id, code, firstName, lastName, division, role }, _i) => ({
      employeeCode: code,
      firstName,
      lastName,
      emailID: `${id}@umbrix.example`,
      divisionId: division,
      designation: roles[role as keyof typeof roles],
      joinDate: startDate,
      status,
    })),
    hr_role: Object.entries(roles).map(([roleCode, roleName]) => ({ roleCode, roleName, status })),
    hr_employee_role: people.map(({ code, role }) => ({ employeeID: code, roleID: role, status, startDate })),
    hr_employee_division: people.map(({ code, division }) => ({
      employeeId: code,
      divisionID: division,
      effectiveFrom: startDate,
    })),
    cm_postal_address: people.map(({ code, town }, i) => address('Employee', code, `${town}${i + 2}`, 20)),
    sfa_account_manager: Object.entries(territories).map(([accountManagerCode, accountManagerName]) => ({
      accountManagerCode,
      accountManagerName,
    })),
    sfa_account_manager_relation: people.map(({ territory, division, town }) => ({
      accountManagerCode: territory,
      parentACMCode: territory === 'AM3' ? undefined : 'AM3',
      divisionCode: division,
      hqCode: `HQ-${town}`,
    })),
    sfa_employee_accmgr_map: people.map(({ code, territory }) => ({
      employeeCode: code,
      accountManagerCode: territory,
    })),
  }
}
