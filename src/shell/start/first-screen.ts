/** By which keys a login's answer names the first screen: without its data a phone that works offline has to synchronise. */
export function landingKeys(mode: string, databaseAvailable: boolean): string[] {
  if (mode === 'ONLINE') return ['MOBILE-HOME-PAGE', 'OFFLINE-HOME-PAGE']
  return [mode === 'OFFLINE-ONLINE' && !databaseAvailable ? 'MOBILE-SYNC-PAGE' : 'OFFLINE-HOME-PAGE']
}

/** An older app has to be renewed; a newer one first needs the data that belongs to it. */
export function versionStep(mode: string, installed: number, latest?: number): 'upgrade' | 'synchronise' | 'go on' {
  if (latest === undefined || latest === installed) return 'go on'
  if (installed < latest) return 'upgrade'
  return mode === 'OFFLINE-ONLINE' ? 'synchronise' : 'go on'
}
