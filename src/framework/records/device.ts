// biome-ignore-all format: one class, a few lines
import { B, bigInteger, boolean, C, date, integer, record, text } from '../record.ts'

/** One phone registered for one user; `verifiedBy` carries the user's mail address. */
export class UserDevice extends record('zentro.framework.mobile.data.UserDevice', {
  id: text, userId: text, password: { ...text, text: 'read' }, isLoggedIn: boolean, deviceModel: text, deviceId: text,
  deviceIdType: text, deviceOS: text, deviceOSVersion: text, approvalStatus: text, approvedBy: text, startDate: date,
  endDate: date, lastUseDate: date, approvedOn: date, gcmId: text, $: C,
}) {}

export class UserAppVersion extends record('zentro.framework.mobile.data.UserAppVersion', {
  id: bigInteger, userId: text, appId: text, appVersion: integer, status: text, startDate: date, endDate: date, $: C,
}) {}

/** A released version of the app. */
export class MobileAppVersion extends record('zentro.framework.mobile.data.MobileAppVersion', {
  id: text, appId: text, appVersion: integer, severity: text, appPlatform: text, status: text, downloadLink: text,
  releaseNotes: text, appVersionName: text, releaseDate: date, $: C,
}) {}

export class NotificationData extends record('zentro.framework.mobile.data.NotificationData', {
  id: bigInteger, userId: text, notificationDate: { ...date, text: 'write' }, title: text, message: text,
  status: text, lastExecError: text, retryCount: integer, $: B, channel: { ...text, text: false }, device: { ...text, text: false },
}, { baseDates: 'text' }) {}

export class NotificationMessage extends record('zentro.framework.mobile.data.NotificationMessage', {
  id: text, module: text, subModule: text, action: text, title: text, message: text, role: text, template: text, $: B,
  templateType: { ...text, text: false },
}, { dates: 'text' }) {}
