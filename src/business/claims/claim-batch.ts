import { formatDate } from '../../framework/dates.ts'

/** One batch for all expense claims of an employee's month. */
export const getClaimBatchId = (date: Date, employeeCode: string): string =>
  `${employeeCode}_${formatDate(date, 'yyyyMM')}`
