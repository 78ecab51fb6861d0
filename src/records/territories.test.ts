import { expect, test } from 'vitest'
import { AccountManagerCategoryMap, AccountManagerMapping } from './territories.ts'

test('only the category of a territory has an id of letters', () => {
  const category = new AccountManagerCategoryMap()
  category.setKeyValue('id=A7;')
  expect(category.id).toBe('A7')
  expect(() => new AccountManagerMapping().setKeyValue('id=A7;')).toThrow('no whole number')
})
