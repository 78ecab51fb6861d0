/*
 * Keeps small texts, values made once per device and recorded positions in IndexedDB, over one
 * connection that all callers share. Requests go through `stored`, which opens the database when
 * needed and runs one transaction per call. `kept` builds on it for values that must not change,
 * among them the encryption key, so encrypted texts stay readable only while the 'own' store holds
 * that key.
 */
import type { KeyValueStore, Secrets } from './index.ts'

const stores = ['values', 'own', 'positions'] as const
/**
 * The promise is held, not the connection, so that requests that come during the opening share it.
 */
let database: Promise<IDBDatabase> | undefined
/** The next request opens it anew. */
const forget = (): void => {
  database = undefined
}

function open(): Promise<IDBDatabase> {
  return new Promise((resolve, reject) => {
    const request = indexedDB.open('phone', 1)
    // Runs only where the database doesn't exist yet at this version: a name added to `stores`
    // needs a higher version to reach devices that have it.
    request.onupgradeneeded = () => {
      for (const name of stores) request.result.createObjectStore(name)
    }
    request.onsuccess = () => {
      // Browsers close it when they like, iPhones while the client is in the background.
      request.result.onclose = forget
      resolve(request.result)
    }
    request.onerror = () => reject(request.error)
  })
}

/** Answers the result of the work's request once its transaction is stored. */
export async function stored<T>(
  name: (typeof stores)[number],
  mode: IDBTransactionMode,
  work: (store: IDBObjectStore) => IDBRequest<T>,
): Promise<T> {
  // A failed opening must not stay here, or each later request would get the same rejection.
  database ??= open().catch(error => {
    forget()
    throw error
  })
  const db = await database
  return new Promise((resolve, reject) => {
    const transaction = db.transaction(name, mode)
    const request = work(transaction.objectStore(name))
    // A request succeeds before its transaction commits, and the commit can still fail, so the
    // answer waits for the transaction.
    transaction.oncomplete = () => resolve(request.result)
    transaction.onabort = () => reject(transaction.error)
  })
}

/** A value that the device keeps for good under the name: made at first use, once even when two tabs ask together. */
export async function kept<T>(name: string, make: () => T | Promise<T>): Promise<T> {
  const found: T | undefined = await stored('own', 'readonly', store => store.get(name))
  if (found !== undefined) return found
  const made = await make()
  // IndexedDB transactions don't stay open while `make` is awaited, hence a second one that looks
  // again. Writing transactions on a store run in turn, so the later of two tabs finds the first
  // one's value and drops its own.
  const earlier: T | undefined = await stored('own', 'readwrite', store => {
    const request = store.get(name)
    request.onsuccess = () => {
      if (request.result === undefined) store.put(made, name)
    }
    return request
  })
  return earlier ?? made
}

export const keyValueStore: KeyValueStore = {
  get: name => stored('values', 'readonly', store => store.get(name)),
  set: async (name, text) => {
    await stored('values', 'readwrite', store => store.put(text, name))
  },
  remove: name => stored('values', 'readwrite', store => store.delete(name)),
  // Empties 'values' alone: what `kept` has made, and recorded positions, stay.
  clear: () => stored('values', 'readwrite', store => store.clear()),
}

const key = (): Promise<CryptoKey> =>
  kept('key', () => crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']))

export const secrets: Secrets = {
  async encrypt(text) {
    // AES-GCM needs a new IV for each text under the same key. It goes in front of the data: bytes
    // 0 to 11 are the IV, the rest is what `decrypt` hands to the cipher.
    const iv = crypto.getRandomValues(new Uint8Array(12))
    const data = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, await key(), new TextEncoder().encode(text))
    return btoa(Array.from([...iv, ...new Uint8Array(data)], byte => String.fromCharCode(byte)).join(''))
  },
  async decrypt(secret) {
    const bytes = Uint8Array.from(atob(secret), char => char.charCodeAt(0))
    const algorithm = { name: 'AES-GCM', iv: bytes.subarray(0, 12) }
    return new TextDecoder().decode(await crypto.subtle.decrypt(algorithm, await key(), bytes.subarray(12)))
  },
}
