import { getToday } from '../../framework/days.ts'
import type { Services } from '../../framework/services.ts'
import { type Sql, sql } from '../../framework/sql.ts'
import { EmployeeDetail } from '../../records/people.ts'
import { filterRows } from '../../toolkit/filter-rows.ts'
import { employees } from './colleagues.ts'

export const employeeServices: Services = {
  /** Answers the employee of the code in "EMPLOYEE_DETAILS" as "EMP_LIST"; without a code, those whose names have the text. */
  async 'LOAD_EMPLOYEE_HIERARCHY*'(context, db) {
    const wanted = context.input(EmployeeDetail, 'EMPLOYEE_DETAILS')
    const code = wanted?.employeeCode?.trim()
    const name = wanted?.employeeName?.trim()
    const find = (which: Sql) => db.select(EmployeeDetail, employees(getToday(), which))
    if (!code) {
      // The database knows the small letters of English only: it wouldn't find Ömer as ömer.
      const namesakes = name ? filterRows(await find(sql`true`), name, ({ employeeName = '' }) => employeeName) : []
      return void context.addOutputListData('EMP_LIST', namesakes)
    }
    const [found] = await find(sql`employee.employeecode = ${code} collate nocase`)
    if (found) context.addOutputData('EMP_LIST', found)
  },
}
