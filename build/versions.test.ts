import { expect, test } from 'vitest'
import { cacheName, isStartPage, outdated, typeOf } from './versions.js'

test('an installation gives up its own versions that nobody needs, and none of another folder', () => {
  const names = ['1', '2', '3', 'notes'].flatMap(version => [cacheName('/', version), cacheName('/sales/', version)])
  expect(outdated(names, '/', ['3', '1', 'notes'])).toEqual([cacheName('/', '2')])
  expect(outdated(names, '/sales/', ['3', undefined, 'notes'])).toEqual(['1', '2'].map(n => cacheName('/sales/', n)))
})

test.each([
  ['<script src="./assets/index-a1.js"></script>\r\n<!-- ours --><input value="a > b">', true],
  ['<script src="./assets/index-b2.js"></script>', false],
  ['<h1>Log in to this network</h1>', false],
])('%s counts as the start page: %s', (text, counts) => {
  expect(isStartPage(text, ['assets/index-a1.js'])).toBe(counts)
})

test('files have the type that browsers want', () => {
  expect(['/a/index-a1.js', '/sqlite3.wasm'].map(typeOf)).toEqual(['text/javascript', 'application/wasm'])
})
