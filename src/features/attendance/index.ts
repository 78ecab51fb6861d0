import type { Feature } from '../../shell/features.ts'

export type { AttendanceHost } from './attendance-panel.ts'

/** The strip above the calendar of a day list. */
export const loadAttendancePanel = () => import('./attendance-panel.ts')

export const feature: Feature = {
  screens: {
    OF003: async () => new (await import('./attendance-screen.ts')).AttendanceScreen(),
    'MK0031*': async () => new (await import('./attendance-send-report-screen.ts')).AttendanceSendReportScreen(),
  },
  services: {
    HR: async () => ({
      ...(await import('./attendance.ts')).attendanceServices,
      ...(await import('./employee-calendar.ts')).employeeCalendarServices,
    }),
    CALENDAR: async () => (await import('./employee-calendar.ts')).holidayServices,
    CRM: async () => (await import('./employee-calendar.ts')).employeeServices,
  },
}
