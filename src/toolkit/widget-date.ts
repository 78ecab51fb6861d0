import { formatDate } from '../framework/dates.ts'

/** How users write a day. */
export const widgetDatePattern = 'dd-MM-yyyy'

/** A day as users write it: "12-03-2025"; nothing without one. */
export const formatWidgetDate = (date: Date | undefined): string => (date ? formatDate(date, widgetDatePattern) : '')
