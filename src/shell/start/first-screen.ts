/** The screens that the server names for the time after a login. */
interface LandingPages {
  'MOBILE-HOME-PAGE'?: string | undefined
  'MOBILE-SYNC-PAGE'?: string | undefined
  'OFFLINE-HOME-PAGE'?: string | undefined
}

/** The id of the first screen: without its data a phone that works offline has to synchronise. */
export function landingPage(mode: string, databaseAvailable: boolean, pages: LandingPages): string | undefined {
  if (mode === 'ONLINE' && pages['MOBILE-HOME-PAGE']) return pages['MOBILE-HOME-PAGE']
  if (mode === 'OFFLINE-ONLINE' && !databaseAvailable) return pages['MOBILE-SYNC-PAGE']
  return pages['OFFLINE-HOME-PAGE']
}

/** An older app has to be renewed; a newer one first needs the data that belongs to it. */
export function versionStep(mode: string, installed: number, latest?: number): 'upgrade' | 'synchronise' | 'go on' {
  if (latest === undefined || latest === installed) return 'go on'
  if (installed < latest) return 'upgrade'
  return mode === 'OFFLINE-ONLINE' ? 'synchronise' : 'go on'
}
