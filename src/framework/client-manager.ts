/** The start page's hidden inputs: the installation's settings, read afresh at each use. */
const setting = (id: string): string =>
  typeof document === 'undefined' ? '' : ((document.getElementById(id) as HTMLInputElement | null)?.value ?? '')

/** "ONLINE" sends every request to the server; "OFFLINE-ONLINE" answers on the phone's own database. */
export const getCommunicationMode = (): string => setting('communication-mode')
export const worksOffline = (): boolean => getCommunicationMode().includes('OFFLINE')
/** A plain prefix that ends in "/". */
export const getServerPath = (): string => setting('server-path')
export const getWebServicePath = (): string => setting('web-service-server-path')
/** Of the maps service: a plain prefix that ends in "/", and the firm's key. */
export const getMapsPath = (): string => setting('maps-path')
export const getMapsKey = (): string => setting('maps-key')
/** The address of the map's pictures with {z}, {x} and {y} in it, and whom the map names for them. */
export const getMapTiles = (): string => setting('map-tiles')
export const getMapCredit = (): string => setting('map-credit')
/** Takes the positions of the iOS devices; a plain prefix that ends in "/". */
export const getIntegrationPath = (): string => setting('integration-path')
export const getTenantId = (): string => setting('tenantId')
export const getDatabaseName = (): string => setting('db-name')
export const isRegistrationRequired = (): boolean => setting('registration') === 'true'
export const getAppVersion = (): number => Number.parseInt(setting('app-version'), 10)
export const getAppId = (): string => setting('app-id')
export const usesRpc = (synchronising: boolean): boolean =>
  setting(synchronising ? 'SYNC_RPC_CALL' : 'RPC_CALL') === 'true'
/** Milliseconds until a request counts as unanswered. */
export function getTimeout(synchronising: boolean): number {
  const [id, usual] = synchronising ? (['sync-timeout', 600] as const) : (['request-timeout', 60] as const)
  return 1000 * (Number.parseInt(setting(id), 10) || usual)
}
