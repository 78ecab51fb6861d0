import { expect, test } from 'vitest'
import { containsSpecialCharacter, isBlank } from './text-checks.ts'

test.each([
  ["Dr. José O'Brien-Smith 2", false],
  ['आनंद', false],
  ['A & B', true],
  ['<b>', true],
])('special characters in %s: %s', (text, special) => expect(containsSpecialCharacter(text)).toBe(special))

test('blank is what holds nothing', () => {
  expect([undefined, null, '', []].map(isBlank)).toEqual([true, true, true, true])
  expect([' ', 0, false, ['']].map(isBlank)).toEqual([false, false, false, false])
})
