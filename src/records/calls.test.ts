import { expect, test } from 'vitest'
import { CallTarget } from './calls.ts'

test('a call target keeps a creation time that stands on it out of the text', () => {
  expect(new CallTarget().with({ id: '7', createdOn: new Date(5) }).getKeyValue()).toBe('id=7;')
})
