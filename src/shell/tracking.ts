import { getIntegrationPath } from '../framework/client-manager.ts'
import type { Tracker, TrackingListeners, TrackingOptions } from '../platform/index.ts'
import { loginSession } from './login-session.ts'
import { phone } from './phone.ts'

const listeners: TrackingListeners = {
  position: ({ latitude, longitude }) => console.debug(latitude, longitude),
  failed: ({ code }) => console.warn('Position tracking:', code),
}

const iosOptions = (): TrackingOptions => ({
  url: `${getIntegrationPath()}QuelmarWebservices/tovrin/Integration/sendGeo`,
  method: 'POST',
  headers: { 'Content-Type': 'application/json' },
  desiredAccuracy: 10,
  distanceFilter: 500,
  stationaryRadius: 30,
  interval: 5000,
  locationUpdateInterval: 5000,
  fastestLocationUpdateInterval: 5000,
  useActivityDetection: true,
  activityRecognitionInterval: 5000,
  activityType: 'AutomotiveNavigation',
  geofenceProximityRadius: 20,
  preventSuspend: true,
  locationAuthorizationRequest: 'Always',
  maxDaysToPersist: 5,
  autoSync: true,
  batchSync: true,
  debug: false,
  stopOnTerminate: false,
  startOnBoot: true,
})

async function startGeolocation(tracker: Tracker, userid: string, employeeid: string): Promise<void> {
  const { enabled } = await tracker.configure({ ...iosOptions(), params: { userid, employeeid } }, listeners)
  if (!enabled) tracker.start()
}

/** Called by the working day's first page. On other devices than iPhones nobody is tracked. */
export function startLocationTrackingIos(): void {
  const { sessionUserId, sessionEmployeeCode } = loginSession
  if (phone.device.platform === 'ios') startGeolocation(phone.tracker, sessionUserId, sessionEmployeeCode)
}

/** Called when the day is claimed, and at each logout. What was recorded is still posted. */
export const stopLocationTracking = (): void => phone.tracker.stop()
