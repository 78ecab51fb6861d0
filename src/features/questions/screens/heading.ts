import type { CallManagerData } from '../../../records/calls.ts'

export const headingOf = ({ selectedEventType, speciality, qualification }: CallManagerData): string =>
  selectedEventType ?? [speciality, qualification].filter(Boolean).join(', ')
