import type { Feature } from '../../shell/features.ts'

export const feature: Feature = {
  screens: {
    OF0006: async () => new (await import('./screens/leave-apply-screen.ts')).LeaveApplyScreen(),
    'OF0013*': async () =>
      new (await import('./screens/leave-approval-screen.ts')).LeaveApprovalScreen('LEAVE_APPROVAL'),
    'OF0012*': async () => new (await import('./screens/leave-approval-screen.ts')).LeaveApprovalScreen('LEAVE_CANCEL'),
  },
  services: {
    HR: async () => (await import('./services/leave.ts')).leaveServices,
  },
}
