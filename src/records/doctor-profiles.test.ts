import { expect, test } from 'vitest'
import {
  ChemistDetailsFGData,
  CommentsData,
  CurrentProductSupportData,
  OlviMasterData,
  RegularKolData,
} from './doctor-profiles.ts'

test.each([
  [ChemistDetailsFGData, 'olviId=P;fg=2.50;OlviId=no;', 'fg=2.50;olviId=P;'],
  [
    RegularKolData,
    'kol=yes;regular=TRUE;startDate=05/03/2016 14:07:09;',
    'regular=true;kol=false;startDate=05/03/2016 14:07:09;',
  ],
  [
    CurrentProductSupportData,
    'quantityOne=3;createdBy=E1;startDate=1001;competitorsBrandCode=no;',
    'startDate=1001;createdBy=E1;quantityOne=3;',
  ],
])('%o reads its keys and writes its own order', (Class, source, written) => {
  const read = new Class()
  read.setKeyValue(source)
  expect(read.getKeyValue()).toBe(written)
})

test('the programme travels behind the approval comments and before the chemist and customer', () => {
  const sent = [OlviMasterData, CommentsData].map(c => c.shape.rpcOrder.map(p => p.name).slice(0, 5))
  expect(sent).toEqual([
    ['accountManagerCode', 'olviDate', 'olviId', 'customerCode', 'divisionCode'],
    ['accountManagerCode', 'approvalcomments', 'olviComments', 'olviId', 'customerCode'],
  ])
})
