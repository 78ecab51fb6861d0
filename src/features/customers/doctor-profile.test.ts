import { expect, test } from 'vitest'
import { operations } from '../../../demo-server/operations/doctor-profiles.ts'
import { ask, openFirm } from '../../../demo-server/test-firm.ts'
import { addDays, getToday } from '../../framework/days.ts'
import { Decimal } from '../../framework/decimal.ts'
import { copyBusinessData } from '../../framework/record.ts'
import { entryOf } from '../../framework/services.ts'
import { Sql } from '../../framework/sql.ts'
import { CompetitorBrand } from '../../records/brands.ts'
import { Customer } from '../../records/customers.ts'
import {
  CompetitorsPrescribedMonth,
  CurrentProductSupportData,
  type RegularKolData,
} from '../../records/doctor-profiles.ts'
import { Product } from '../../records/products.ts'
import { changesSince } from './changes.ts'
import { profileRequest } from './doctor-profile.ts'
import { ProfileEntry } from './entries.ts'

test("a doctor's profile comes back as it was entered, for whoever covers the doctor", async () => {
  const db = await openFirm({
    sfa_competitor_brand: [{ ourbrandcode: 'B1', competitorbrandcode: 'CO-B1', competitorbrandname: 'Norcard' }],
    fw_list_value: [{ domain: 'CHEMIST_TYPE', code: 'OWN', description: 'Own' }],
    sfa_cust_acctmgr_map: [{ customerCode: 'D1', accountManagerCode: 'AM2', endDate: addDays(getToday(), -1) }],
  })
  const services = (await operations.CUSTOMER_PROFILE?.()) ?? {}
  const run = (id: string, data = {}) => ask(db, entryOf(services, id), data)
  const doctor = async (list: string, key: string) =>
    (await run(list)).list(Customer, key).find(({ customerCode }) => customerCode === 'D1')
  const customer = (await doctor('GET_CUSTOMER_LIST', 'ONLOAD_DATA')) ?? new Customer()
  expect([customer.olviId, customer.location]).toEqual([undefined, 'North Side'])
  const load = () => run('GET_ONLOAD_DATA_DETAILS', { CUSTOMER_DETAILS: customer })
  const [known, ...others] = (await load()).list(Customer, 'EMPLOYEE_CUSTOMER_DETAILS')
  expect(known).toMatchObject({ empName: 'Person 1', accountManagerCode: 'AM1', country: 'DIV1' })
  expect(others).toEqual([])

  const entry = new ProfileEntry().with({
    opd: 25,
    consulationFee: Decimal.from('300.50'),
    regular: true,
    kol: false,
    chemistType: 'OWN',
    competitors: [
      new CompetitorsPrescribedMonth().with({ cometitorsBrandCode: 'CO-B1', quantity: 5, value: Decimal.from('10') }),
    ],
  })
  const { data, lists } = profileRequest(entry, customer, known, 'NEW')
  expect((data.DATA_SIX as RegularKolData).kol).toBeUndefined()
  await run('GET_ALL_DATA_DETAILS', { ...data, ...lists })
  for (const [id, sent] of Object.entries({
    GET_ONLOAD_DATA_DETAILS: { CUSTOMER_DETAILS: customer },
    GET_ALL_DATA_DETAILS: data,
  }))
    expect((await ask(db, entryOf(services, id), sent, 2)).message).toContain('not in your territory')

  const answer = await load()
  const stored = answer.list(Customer, 'EMPLOYEE_CUSTOMER_DETAILS').at(-1)
  expect(stored).toMatchObject({ opd: 25, regular: true, customerType: 'Own' })
  expect(String(stored?.consulationFee)).toBe('300.50')
  const [brand] = answer.list(CompetitorBrand, 'MODIFY_COMETITOR_BRAND_LIST')
  expect([brand?.ourbrandcode, brand?.quantity]).toEqual(['B1', 5])
  const profiled = await doctor('GET_PROFILED_CUSTOMER_LIST', 'ONLOAD_CUSTOMER_DATA')
  expect(profiled?.olviId).toBeTruthy()
  const change = profileRequest(entry, profiled ?? customer, stored, 'MODIFY')
  expect(change.data.DATA_ONE?.getPropertyValue('olviId')).toBe(profiled?.olviId)

  // Two who have it open change it one after the other.
  const save = (values: Partial<ProfileEntry>) => {
    const changed = copyBusinessData(entry, new ProfileEntry()).with(values)
    const sent = changesSince(profileRequest(changed, customer, known, 'MODIFY'), change)
    return run('GET_UPDATE_DATA_DETAILS', { ...sent.data, ...sent.lists })
  }
  const support = new CurrentProductSupportData().with({ productCode: 'P1', quantity: 2, value: Decimal.from('4') })
  await save({ opd: 30, regular: false, competitors: [], phone: '9000000001', potentialMonth: Decimal.from('900') })
  await save({ consulationFee: undefined, products: [support] })
  await db.write([
    new Sql("update sfa_account_manager_relation set parentacmcode = 'AM2' where accountmanagercode = 'AM3'"),
  ])
  const last = await load()
  expect(last.list(Customer, 'EMPLOYEE_CUSTOMER_DETAILS').at(-1)?.fields).toMatchObject({
    opd: 30,
    consulationFee: undefined,
    phone: '9000000001',
    potentialMonth: Decimal.from('900'),
    regular: undefined,
    association: 'OWN',
    lplusOneName: 'Person 3',
    lplusTwoName: 'Person 2',
  })
  expect(last.list(CompetitorBrand, 'MODIFY_COMETITOR_BRAND_LIST')).toEqual([])
  expect(last.list(Product, 'MODIFY_PROUCT_LIST').map(({ quantity }) => quantity)).toEqual([2])
})
