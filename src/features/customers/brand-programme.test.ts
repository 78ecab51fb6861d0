import { expect, test } from 'vitest'
import { findFault } from '../../shell/widgets/field-checks.ts'
import { BrandProgrammeEntry } from './entries.ts'
import { brandProgrammeChecks } from './programme.ts'

const now = new Date(2026, 4, 10, 12)
const entry = { metDate: new Date(2026, 4, 10), pharmacies: 99, prescriptions: 999 }

test.each([
  ['', {}],
  ['', { pharmacies: undefined }],
  ['Please select Dr Met Date', { metDate: undefined, prescriptions: undefined }],
  ['Please select current date /past date', { metDate: new Date(2026, 4, 11) }],
  ['More than 2 digits not allowed in no.of pharmacies', { pharmacies: 100 }],
  ['Please enter No.of prescriptions generated', { prescriptions: undefined }],
  ['More than 3 digits not allowed in  prescriptions generated ', { prescriptions: 1000 }],
])('a programme entry: "%s"', (expected, values) => {
  const fault = findFault(new BrandProgrammeEntry().with({ ...entry, ...values }), brandProgrammeChecks(now))
  expect(fault?.[2] ?? '').toBe(expected)
})
