import { files } from './files.ts'
import type { Camera, Connection, Device, Platform } from './index.ts'
import { kept, keyValueStore, secrets } from './indexed-db.ts'
import { createTracker, positions } from './positions.ts'
import { openSqlite, removeSqlite } from './sqlite-client.ts'
import { transfer } from './transfer.ts'

export function platformName(agent: string, touchPoints: number): Device['platform'] {
  if (/Windows Phone|IEMobile/.test(agent)) return 'Win32NT'
  if (/Android/.test(agent)) return 'android'
  // A tablet calls itself a Macintosh, which has no touch screen.
  return /iPhone|iPad|iPod/.test(agent) || (/Macintosh/.test(agent) && touchPoints > 1) ? 'ios' : 'browser'
}

const connection: Connection = {
  get type() {
    if (!navigator.onLine) return 'none'
    return (navigator as { connection?: { type?: string } }).connection?.type ?? 'unknown'
  },
  onChange(listener) {
    const tell = (): void => listener(connection.type)
    const ends = new AbortController()
    addEventListener('online', tell, ends)
    addEventListener('offline', tell, ends)
    return () => ends.abort()
  },
}

function picture(capture: boolean): Promise<string | undefined> {
  return new Promise((resolve, reject) => {
    const input = document.createElement('input')
    input.type = 'file'
    input.accept = 'image/*'
    input.hidden = true
    if (capture) input.capture = 'environment'
    const store = async (): Promise<string | undefined> => {
      input.remove()
      const file = input.files?.[0]
      if (!file) return undefined
      const path = `pictures/${crypto.randomUUID()}${/\.\w+$/.exec(file.name)?.[0] ?? '.jpg'}`
      await files.write(path, file)
      return path
    }
    const answer = () => store().then(resolve, reject)
    input.onchange = answer
    input.oncancel = answer
    document.body.append(input)
    input.click()
  })
}
const camera: Camera = { takePicture: () => picture(true), pickPicture: () => picture(false) }

function openOutside(address: string): boolean {
  if (!URL.canParse(address) || !/^(https?|mailto|tel|sms|geo):$/.test(new URL(address).protocol)) return false
  const link = document.createElement('a')
  Object.assign(link, { href: address, target: '_blank', rel: 'noopener' })
  link.click()
  return true
}

/**
 * Keeps the client for starts without a network. A version that came since the last start takes over soon, or at the
 * next start when the user was quicker.
 */
async function keepOffline(): Promise<void> {
  const { serviceWorker } = navigator
  const takeOver = () => navigator.userActivation.hasBeenActive || location.reload()
  // The page before may have asked for the change already. On the first visit nothing changes.
  if (serviceWorker.controller) serviceWorker.addEventListener('controllerchange', takeOver, { once: true })
  const { waiting } = await serviceWorker.register(`${import.meta.env.BASE_URL}sw.js`)
  waiting?.postMessage('take over')
}

/** Frames show stored files alone: a presentation that leads elsewhere would take along what it knows. */
function limitFrames(): void {
  const rule = document.createElement('meta')
  rule.httpEquiv = 'Content-Security-Policy'
  rule.content = `frame-src ${new URL(`${import.meta.env.BASE_URL}files/`, location.href)}`
  document.head.append(rule)
}

/** Resolves once the phone's facilities can be used; nothing of the client runs before. */
export async function startPhone(): Promise<Platform> {
  if (!isSecureContext) throw new Error('The app keeps its data on the device only under an https address.')
  limitFrames()
  const keepsData = navigator.storage.persist().catch(() => false)
  keepOffline().catch(error => console.warn('Offline:', error))
  const id = await kept('device', () => crypto.randomUUID())
  return {
    device: { platform: platformName(navigator.userAgent, navigator.maxTouchPoints), id },
    connection,
    store: keyValueStore,
    secrets,
    files,
    transfer,
    camera,
    position: positions,
    tracker: createTracker(),
    keepsData,
    openDatabase: openSqlite,
    removeDatabase: removeSqlite,
    confirm: async text => confirm(text),
    openOutside,
  }
}
