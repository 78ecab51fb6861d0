import { expect, test } from 'vitest'
import { filterRows } from './filter-rows.ts'

const rows = ['Sitaram', 'RAMAN', 'Ram Lal', 'Meera', '']

test.each([
  ['ram', 'lower', 'CONTAINS', ['Sitaram', 'RAMAN', 'Ram Lal']],
  ['RAM', 'lower', 'STARTSWITH', ['RAMAN', 'Ram Lal']],
  ['ram', 'upper', 'CONTAINS', ['RAMAN']],
  ['ram', 'none', 'CONTAINS', ['Sitaram']],
  ['', 'lower', 'CONTAINS', rows],
  ['  ', 'lower', 'STARTSWITH', rows],
  ['x', 'lower', 'CONTAINS', []],
] as const)('"%s" folded %s, %s', (typed, fold, match, found) => {
  expect(filterRows(rows, typed, row => row, fold, match)).toEqual(found)
})
