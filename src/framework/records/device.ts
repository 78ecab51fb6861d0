import { B, bigInteger, boolean, C, date, integer, record, text } from '../record.ts'

const wire = (name: string): string => `zentro.framework.mobile.data.${name}`

/** One phone registered for one user; `verifiedBy` carries the user's mail address. */
// biome-ignore format: one class, a few lines
export class UserDevice extends record(wire('UserDevice'), {
  id: text, userId: text, password: { ...text, text: 'read' }, isLoggedIn: boolean, deviceModel: text, deviceId: text, deviceIdType: text,
  deviceOS: text, deviceOSVersion: text, approvalStatus: text, approvedBy: text, startDate: date, endDate: date, lastUseDate: date,
  approvedOn: date, gcmId: text, $: C,
}) {}

// biome-ignore format: one class, a few lines
export class UserAppVersion extends record(wire('UserAppVersion'), {
  id: bigInteger, userId: text, appId: text, appVersion: integer, status: text, startDate: date, endDate: date, $: C,
}) {}

/** A released version of the app. */
// biome-ignore format: one class, a few lines
export class MobileAppVersion extends record(wire('MobileAppVersion'), {
  id: text, appId: text, appVersion: integer, severity: text, appPlatform: text, status: text, downloadLink: text, releaseNotes: text,
  appVersionName: text, releaseDate: date, $: C,
}) {}

// biome-ignore format: one class, a few lines
export class NotificationData extends record(wire('NotificationData'), {
  id: bigInteger, userId: text, notificationDate: { ...date, text: 'write' }, title: text, message: text, status: text,
  lastExecError: text, retryCount: integer, $: B, channel: { ...text, text: false }, device: { ...text, text: false },
}, { dates: 'text' }) {}

// biome-ignore format: one class, a few lines
export class NotificationMessage extends record(wire('NotificationMessage'), {
  id: text, module: text, subModule: text, action: text, title: text, message: text, role: text, template: text, $: B,
  templateType: { ...text, text: false },
}, { dates: 'text' }) {}
