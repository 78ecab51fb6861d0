/*
 * Checks in a real browser that neither a failed opening nor a lost connection stays cached: the
 * next request opens the database anew.
 */
import { expect, test, vi } from 'vitest'
import { keyValueStore } from './indexed-db.ts'

test('texts can be kept also after the browser has closed the store, or could not open it', async () => {
  const open = vi.spyOn(indexedDB, 'open')
  open.mockImplementationOnce(() => {
    throw new DOMException('Not now.', 'UnknownError')
  })
  await expect(keyValueStore.set('TYPED', 'first')).rejects.toThrow('Not now.')
  await keyValueStore.set('TYPED', 'second')
  // As iPhones do while the client is in the background.
  const store: IDBDatabase = open.mock.results.at(-1)?.value.result
  // Closing from the page's own side fires no 'close' event, so the test dispatches the one that a
  // forced closing brings.
  store.close()
  store.dispatchEvent(new Event('close'))
  await keyValueStore.set('TYPED', 'third')
  expect(await keyValueStore.get('TYPED')).toBe('third')
})
