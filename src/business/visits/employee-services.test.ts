import { expect, test } from 'vitest'
import { ask, openFirm } from '../../../demo-server/test-firm.ts'
import { sql } from '../../framework/sql.ts'
import { EmployeeDetail } from '../../records/people.ts'
import { employeeServices } from './employee-services.ts'

test.each([
  ['Ömer Kaya', 'ömer'],
  ['Émile Roux', 'ÉMILE'],
  ['Иван Орлов', 'иван '],
  ['Asha Rao', 'a r'],
])('%s is found by the name %s', async (firstName, employeeName) => {
  const db = await openFirm()
  await db.write([sql`update hr_employee set firstname = ${firstName} where employeecode = 'E2'`])
  const wanted = new EmployeeDetail().with({ employeeName })
  const answer = await ask(db, employeeServices['LOAD_EMPLOYEE_HIERARCHY*'], { EMPLOYEE_DETAILS: wanted })
  expect(answer.list(EmployeeDetail, 'EMP_LIST').map(({ employeeCode }) => employeeCode)).toEqual(['E2'])
})
