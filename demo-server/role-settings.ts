import { type Sql, sql } from '../src/framework/sql.ts'

/** For `where`: the settings that an employee's phone gets. Those of the login may name the roles that they are for. */
export const isOwnSetting = (employeeCode: string | undefined): Sql => sql`(module is not 'SECURITY' or datatype is null
  or instr(datatype, (select roleid from hr_employee_role where employeeid = ${employeeCode} limit 1)))`
