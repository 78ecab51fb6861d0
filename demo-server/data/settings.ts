import type { Area } from '../data.ts'

const parameter = (module: string, subModule: string, key: string, value: string) => ({
  module,
  subModule,
  key,
  value,
  status: 'Active',
})

/** What every login and synchronisation needs: first screens, the menu and the app's version. */
export const rows: Area = today => ({
  fw_system_parameter: [
    parameter('SECURITY', 'LANDING_PAGE', 'MOBILE-HOME-PAGE', 'OF001'),
    parameter('SECURITY', 'LANDING_PAGE', 'MOBILE-SYNC-PAGE', 'SYNC001'),
    parameter('SECURITY', 'LANDING_PAGE', 'OFFLINE-HOME-PAGE', 'OF001'),
    parameter('SECURITY', 'DEVICE', 'DEVICE_AUTO_APPROVAL', 'true'),
  ],
  fw_mobile_menu: [
    { menuID: 'DAY', menuName: 'My Day', displayOrder: '1' },
    { menuID: 'DAY1', parentID: 'DAY', menuName: 'Call Manager', serviceID: 'OF001', displayOrder: '2' },
    { menuID: 'TOOLS', menuName: 'Tools', displayOrder: '90' },
    { menuID: 'TOOLS1', parentID: 'TOOLS', menuName: 'Synchronize', serviceID: 'SYNC003', displayOrder: '91' },
  ],
  fw_mobile_app_version: [{ appId: 'SFA', appVersion: 16, status: 'Active', releaseDate: today }],
})
