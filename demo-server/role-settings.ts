import { type Sql, sql, validOn } from '../src/framework/sql.ts'

/** For `where`: the settings that an employee's phone gets. Those of the login may name the roles that they are for. */
export const isOwnSetting = (employeeCode: string | undefined): Sql => sql`(module is not 'SECURITY' or datatype is null
  or instr(datatype, (select roleid from hr_employee_role map
    where employeeid = ${employeeCode} and ${validOn('map', new Date())} order by startdate desc limit 1)))`
