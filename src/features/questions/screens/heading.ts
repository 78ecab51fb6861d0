import type { CallManagerData } from '../../../records/calls.ts'

/** What stands over the customer's address: a text that the server has for it, or what kind of doctor it is. */
export const headingOf = ({ selectedEventType, speciality, qualification }: CallManagerData): string =>
  selectedEventType ?? [speciality, qualification].filter(Boolean).join(', ')
