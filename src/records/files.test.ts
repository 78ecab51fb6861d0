import { expect, test } from 'vitest'
import { RectDetails } from './files.ts'

test('a rectangle stands in the text with its base properties only', () => {
  expect(new RectDetails().with({ field01: 3, createdBy: 'E1' }).getKeyValue()).toBe('createdBy=E1;')
})
