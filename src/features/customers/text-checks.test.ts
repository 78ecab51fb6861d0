import { expect, test } from 'vitest'
import { containsSpecialCharacter } from './text-checks.ts'

test.each([
  ["Dr. José O'Brien-Smith 2", false],
  ['आनंद', false],
  ['A & B', true],
  ['<b>', true],
])('special characters in %s: %s', (text, special) => expect(containsSpecialCharacter(text)).toBe(special))
