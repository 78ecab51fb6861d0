import { expect, test } from 'vitest'
import { Decimal } from '../framework/decimal.ts'
import type { Platform } from '../platform/index.ts'
import { WholesellerMasterExt } from '../records/wholesalers.ts'
import { setPhone } from './phone.ts'
import { UnsavedRecord } from './unsaved-record.ts'

test('what was entered is found after a restart, and not after it was saved', async () => {
  const texts = new Map<string, string>()
  const store = {
    get: async (name: string) => texts.get(name),
    set: async (name: string, text: string) => void texts.set(name, text),
    remove: async (name: string) => void texts.delete(name),
  }
  setPhone({ store } as Partial<Platform> as Platform)
  const values = { firmname: 'A; "B" = C', dob: new Date(1980, 1, 1), paidAmount: Decimal.from('1.50') }
  const entered = new WholesellerMasterExt().with(values)
  const unsaved = new UnsavedRecord('FORM', WholesellerMasterExt)
  await unsaved.keep(entered)
  const found = await new UnsavedRecord('FORM', WholesellerMasterExt).find()
  expect([found?.firmname, found?.dob, String(found?.paidAmount)]).toEqual([values.firmname, values.dob, '1.50'])
  await unsaved.forget()
  // A field that loses the focus as its page closes still tells its value.
  await unsaved.keep(entered)
  expect(await unsaved.find()).toBeUndefined()
})
