import type { Feature } from '../../shell/features.ts'

export type { AttendanceHost } from './attendance-panel.ts'

/** The strip above the calendar of a day list. */
export const loadAttendancePanel = () => import('./attendance-panel.ts')

export const feature: Feature = {
  services: {
    HR: async () => (await import('./attendance.ts')).attendanceServices,
  },
}
