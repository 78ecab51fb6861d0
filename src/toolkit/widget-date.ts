import { formatDate } from '../framework/dates.ts'

/** The date of a status label, as in "Last Sync : 12-03-2025". */
export const formatWidgetDate = (date: Date): string => formatDate(date, 'dd-MM-yyyy')
