/*
 * Checks two functions that need no device: the splitting of stored files' paths, and the platform
 * told from a user agent and its touch points.
 */
import { expect, test } from 'vitest'
import { pathNames } from './files.ts'
import { platformName } from './phone.ts'

test('stored files lie under plain relative paths only', () => {
  // The doubled slash leaves no empty name behind.
  expect(pathNames('packages/html/intro//html/index.html')).toEqual(['packages', 'html', 'intro', 'html', 'index.html'])
  for (const path of ['', '/', '/etc/x', '..', 'a/../../b', './a', 'a\\..\\b', 'a/\0'])
    expect(() => pathNames(path), path).toThrow(RangeError)
})

// The two equal Macintosh agents differ in touch points alone: 5 make a tablet, 0 a computer. The
// Windows Phone agent names Android too, so it must be tested for first.
test.each([
  ['Mozilla/5.0 (Linux; Android 14; Pixel 8) AppleWebKit/537.36 Chrome/120 Mobile Safari/537.36', 5, 'android'],
  ['Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) AppleWebKit/605.1.15 Mobile/15E148', 5, 'ios'],
  ['Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/605.1.15 Safari/605.1.15', 5, 'ios'],
  ['Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/605.1.15 Safari/605.1.15', 0, 'browser'],
  ['Mozilla/5.0 (Windows Phone 10.0; Android 6.0.1; Lumia 950) AppleWebKit/537.36 Edge/15', 5, 'Win32NT'],
  ['Mozilla/5.0 (Windows NT 10.0; Win64; x64) AppleWebKit/537.36 Chrome/120', 10, 'browser'],
])('%s with %i touch points', (agent, touchPoints, name) => {
  expect(platformName(agent, touchPoints)).toBe(name)
})
