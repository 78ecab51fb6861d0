import type { SqlEngine } from './sql.ts'

export { startPhone } from './phone.ts'

/** What the client asks of the device it runs on. */
export interface Platform {
  device: Device
  connection: Connection
  store: KeyValueStore
  secrets: Secrets
  files: Files
  transfer: Transfer
  camera: Camera
  position: Positions
  tracker: Tracker
  /** Whether the device has promised to keep what the client stores. */
  keepsData: Promise<boolean>
  /** Opens the device's database of this name; SqlError OPEN_ELSEWHERE when another tab holds it. */
  openDatabase(name: string): Promise<SqlEngine>
  /** Deletes a database that is closed or can't be opened. */
  removeDatabase(name: string): Promise<void>
  /** The phone's own dialog: whether the user agreed. */
  confirm(text: string): Promise<boolean>
  /** Opens a web, mail, phone or map address outside the client; false when it is none. */
  openOutside(address: string): boolean
}

export interface Device {
  platform: 'ios' | 'android' | 'Win32NT' | 'browser'
  /** Stays the same for as long as the client's data is on the device. */
  id: string
}

export interface Connection {
  /** Such as 'wifi' or 'cellular'; 'none' without a network, 'unknown' when the device doesn't tell. */
  readonly type: string
  /** Answers the function that ends it. */
  onChange(listener: (type: string) => void): () => void
}

/** Small texts that survive restarts. */
export interface KeyValueStore {
  get(name: string): Promise<string | undefined>
  set(name: string, text: string): Promise<void>
  remove(name: string): Promise<void>
  /** Forgets all of them. */
  clear(): Promise<void>
}

/** Texts under a key that never leaves the device and cannot be read out. */
export interface Secrets {
  encrypt(text: string): Promise<string>
  decrypt(secret: string): Promise<string>
}

export interface StoredFile {
  path: string
  size: number
}

/** Lasting files under plain relative paths such as 'pictures/a.jpg'; any other path is refused. */
export interface Files {
  write(path: string, content: Blob | BufferSource | string): Promise<void>
  /** Undefined when there is no such file. */
  read(path: string): Promise<File | undefined>
  find(path: string): Promise<StoredFile | undefined>
  /** All files below the folder, in folders within it too. */
  list(folder?: string): Promise<StoredFile[]>
  /** A file, or a folder with all it holds. */
  remove(path: string): Promise<void>
  /** Where the page shows the file, also without a network. An HTML page is shown in a frame, with `servePages`. */
  address(path: string): string
}

/** Share of the transfer that is done, 0 to 1; undefined when the size isn't known. */
export type Progress = (done: number | undefined) => void

/**
 * The local path, with what the server answered to an upload; or why there is none: 'NO_CONNECTIVITY', 'HTTP 404', or
 * the storage's own error name.
 */
export type TransferAnswer = { ok: true; path: string; answer?: string } | { ok: false; error: string }

export interface Upload {
  /** The file's name on the server. */
  name: string
  fields?: Record<string, string>
  /** Ends the transfer when its user gives up. */
  signal?: AbortSignal | undefined
}

export interface Transfer {
  /** An interrupted download leaves an earlier file of that path as it was. */
  download(address: string, path: string, progress?: Progress): Promise<TransferAnswer>
  /** Posts the local file as the part 'file' of a multipart form. */
  upload(path: string, address: string, options: Upload): Promise<TransferAnswer>
}

/** Both answer the picture's local path, or undefined when the user took none. Call them in the tap itself. */
export interface Camera {
  takePicture(): Promise<string | undefined>
  pickPicture(): Promise<string | undefined>
}

export interface LatLng {
  latitude: number
  longitude: number
}

export interface Position extends LatLng {
  /** In metres. */
  accuracy: number
  /** Epoch milliseconds. */
  time: number
}

export interface PositionError extends Error {
  code: 'DENIED' | 'UNAVAILABLE' | 'TIMEOUT'
}

/** `enableHighAccuracy`, `timeout` and `maximumAge`, the last two in milliseconds. */
export interface Positions {
  /** Rejects with a PositionError. */
  current(options?: PositionOptions): Promise<Position>
  /** Answers the function that ends the watch. */
  watch(
    found: (position: Position) => void,
    failed?: (error: PositionError) => void,
    options?: PositionOptions,
  ): () => void
}

/** Set-up of the tracking, under the facility's own option names; those that a device has no use for are ignored. */
export interface TrackingOptions {
  url: string
  headers?: Record<string, string>
  /** Sent with every batch: whose positions these are. */
  params?: Record<string, string>
  /** Metres that a position must lie away from the last one. */
  distanceFilter?: number
  maxDaysToPersist?: number
  [option: string]: unknown
}

export interface TrackingListeners {
  position?: (position: Position) => void
  failed?: (error: PositionError) => void
}

/** Records positions while the client is open and posts them in batches; what couldn't be posted goes with the next. */
export interface Tracker {
  /** Answers, when ready, whether tracking is running already. */
  configure(options: TrackingOptions, listeners?: TrackingListeners): Promise<{ enabled: boolean }>
  start(): void
  stop(): void
}

export interface Place extends LatLng {
  name: string
  /** Its parts from the house to the country, with commas between them. */
  address: string
}

/** A name or an address, or a position. */
export type Whereabouts = string | LatLng

export interface Route {
  /** The indexes of the stops in the order of the way. */
  order: number[]
  /** From each point of the way to the next, by their addresses. */
  legs: { from: string; to: string; metres: number }[]
  line: [latitude: number, longitude: number][]
}

/** What lies where, and the ways between, for cars. A service that doesn't answer is as one that knows nothing. */
export interface Maps {
  /** What a text may mean, or what lies at a position, the likeliest first; within countries such as "in". */
  findPlaces(place: Whereabouts, countries?: readonly string[]): Promise<Place[]>
  /** Null when no road leads there, undefined without an answer. */
  roadMetres(from: Whereabouts, to: Whereabouts): Promise<number | null | undefined>
  /** With `optimise` the stops may change places for a shorter way. */
  findRoute(
    origin: LatLng,
    stops: readonly LatLng[],
    destination: LatLng,
    optimise: boolean,
  ): Promise<Route | undefined>
}
