import { hashPassword } from '../../src/framework/passwords.ts'
import type { Area } from '../data.ts'

/** The demo login is asha / demo123; her colleague ravi and their manager meera have the same password. */
export const rows: Area = async today => {
  const startDate = new Date(today.getFullYear() - 2, 3, 1)
  const password = await hashPassword('demo123')
  const people = [
    { id: 'asha', code: 'E1', firstName: 'Asha', lastName: 'Rao', role: 'MR' },
    { id: 'ravi', code: 'E2', firstName: 'Ravi', lastName: 'Iyer', role: 'MR' },
    { id: 'meera', code: 'E3', firstName: 'Meera', lastName: 'Nair', role: 'ABM' },
  ]
  return {
    sec_user: people.map(({ id, code, firstName, lastName }) => ({
      userID: id,
      employeeID: code,
      firstName,
      lastName,
      emailID: `${id}@umbrix.example`,
      status: 'Active',
      userType: 'User',
      mobileChannel: true,
      startDate,
    })),
    sec_user_security: people.map(({ id }) => ({ userID: id, password, status: 'Active' })),
    hr_employee: people.map(({ id, code, firstName, lastName }) => ({
      employeeCode: code,
      firstName,
      lastName,
      emailID: `${id}@umbrix.example`,
      joinDate: startDate,
      status: 'Active',
    })),
    hr_role: [
      { roleCode: 'MR', roleName: 'Medical Representative', status: 'Active' },
      { roleCode: 'ABM', roleName: 'Area Business Manager', status: 'Active' },
    ],
    hr_employee_role: people.map(({ code, role }) => ({ employeeID: code, roleID: role, status: 'Active', startDate })),
  }
}
