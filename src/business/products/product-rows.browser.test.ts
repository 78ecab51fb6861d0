import { afterEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { toggleFavourite } from '../../features/orders/screens/favourite-product-screen.ts'
import { Decimal } from '../../framework/decimal.ts'
import { CompetitorBrand } from '../../records/brands.ts'
import { CallManagerData } from '../../records/calls.ts'
import { DealerDetail } from '../../records/dealers.ts'
import type { ChemistDetailsFGData } from '../../records/doctor-profiles.ts'
import { Product } from '../../records/products.ts'
import { PartySearchBox } from '../parties/party-search-box.ts'
import { CompetitorProductRow, setChemistShare } from './product-rows.ts'

afterEach(() => document.body.replaceChildren())

test('a prescription counts when brand, quantity and value are given', async () => {
  const brand = new CompetitorBrand().with({ competitorbrandcode: 'B7', competitorbrandname: 'Corilane' })
  const row = new CompetitorProductRow([brand])
  document.body.append(row.el)
  await userEvent.fill(page.getByPlaceholder('Quanity'), '4')
  await userEvent.fill(page.getByPlaceholder('value'), '0')
  expect(row.readCompetitorPrescription()).toBeUndefined()
  row.combo.selectComboItem(brand)
  expect(row.readCompetitorPrescription()).toMatchObject({
    cometitorsBrandCode: 'B7',
    quantity: 4,
    value: Decimal.zero,
  })
  await userEvent.clear(page.getByPlaceholder('value'))
  expect(row.readCompetitorPrescription()).toBeUndefined()
})

test('an emptied share of a chemist is zero once it was given', () => {
  const shares = new Map<string, ChemistDetailsFGData>()
  const dealer = new DealerDetail().with({ dealerCode: 'D1' })
  setChemistShare(shares, dealer, null)
  expect(shares.get('D1')?.fg).toBeUndefined()
  setChemistShare(shares, dealer, Decimal.from(20))
  setChemistShare(shares, dealer, null)
  expect(shares.get('D1')?.fg).toEqual(Decimal.zero)
})

test('favourites: a stored one is switched off, a new one drops out, none is lost', () => {
  const stored = new Product().with({ productCode: 'a1', customerCode: 'C1' })
  const fresh = new Product().with({ productCode: 'B2' })
  const changed = [new Product().with({ productCode: 'X', itemCode: 'I' })]
  toggleFavourite(changed, stored, false)
  toggleFavourite(changed, fresh, true)
  expect(changed.map(({ productCode, status }) => [productCode, status])).toEqual([
    ['X', undefined],
    ['a1', 'InActive'],
    ['B2', 'Active'],
  ])
  toggleFavourite(changed, fresh, false)
  toggleFavourite(changed, new Product().with({ productCode: 'A1', customerCode: 'C1' }), true)
  expect(changed.map(({ productCode, status }) => [productCode, status])).toEqual([
    ['X', undefined],
    ['a1', 'Active'],
  ])
})

test('parties are found by name, and an emptied search brings the usual list back', async () => {
  const afterClear = vi.fn()
  const box = new PartySearchBox({ key: 'partyName', afterClear })
  const party = (partyName: string, partyType: string, more: Partial<CallManagerData> = {}) =>
    new CallManagerData().with({ partyName, partyType, locationName: 'Adyar', speciality: 'Surgeon', ...more })
  box.parties = [
    party('Dr. Nair', 'Customer', { eventStatus: 'met', noOfVisitPerMonth: 3, versionNo: 2 }),
    party('NAIR Clinic', 'Hospital', { eventStatus: 'Draft' }),
    party('Lakshmi', 'Chemist'),
  ]
  document.body.append(box.el, box.results.el)
  await userEvent.fill(page.getByRole('searchbox'), 'nair')
  expect(box.results.children.map(card => card.el.textContent)).toEqual([
    'Dr. Nair3SurgeonPlanned Event',
    'NAIR ClinicAdyarC: 0M: 0D: 0M: 0Draft',
  ])
  await userEvent.fill(page.getByRole('searchbox'), 'nobody')
  expect(box.results.visible).toBe(true)
  expect(box.results.children).toHaveLength(0)
  expect(afterClear).not.toHaveBeenCalled()
  await userEvent.clear(page.getByRole('searchbox'))
  expect(box.results.visible).toBe(false)
  expect(afterClear).toHaveBeenCalledOnce()
})
