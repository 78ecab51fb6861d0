import { expect, test } from 'vitest'
import { Decimal } from '../framework/decimal.ts'
import type { Platform } from '../platform/index.ts'
import { WholesellerMasterExt } from '../records/wholesalers.ts'
import { setPhone } from './phone.ts'
import { UnsavedRecord } from './unsaved-entries.ts'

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
  const open = () => new UnsavedRecord('FORM', WholesellerMasterExt, () => entered)
  const find = async () => {
    const found = await open().findRecord()
    return [found?.firmname, found?.dob, String(found?.paidAmount)]
  }
  const unsaved = open()
  unsaved.changed()
  unsaved.release()
  expect(await find()).toEqual([values.firmname, values.dob, '1.50'])
  unsaved.forget()
  // A field that loses the focus as its page closes still tells its value.
  unsaved.changed()
  unsaved.release()
  expect(await open().findRecord()).toBeUndefined()
})
