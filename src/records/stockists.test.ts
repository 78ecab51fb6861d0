import { expect, test } from 'vitest'
import { StockistSubstockistWeeklySales, StockistWiseProduct } from './stockist-sales.ts'
import { StockistMasterStatus } from './stockists.ts'

const day = new Date(2016, 2, 5, 14, 30, 0, 250)

test('a status period writes its creator and leaves it alone on reading', () => {
  const status = new StockistMasterStatus().with({ stockistCode: 'S1', startDate: day, createdBy: 'E1' })
  expect(status.getKeyValue()).toBe('stockistCode=S1;startDate=05/03/2016 14:30:00;createdBy=E1;')
  const read = new StockistMasterStatus().with({ createdBy: 'E2' })
  read.setKeyValue(status.getKeyValue())
  expect([read.createdBy, read.startDate]).toEqual(['E2', new Date(2016, 2, 5, 14, 30)])
})

test('stock of a product keeps its expiry to the millisecond and its creation to the second', () => {
  const written = `expiryDate=${day.getTime()};quantity=0;createdOn=05/03/2016 14:30:00;`
  const read = new StockistWiseProduct()
  read.setKeyValue(written)
  expect([read.expiryDate, read.createdOn]).toEqual([day, new Date(2016, 2, 5, 14, 30)])
  expect(read.getKeyValue()).toBe(written)
  expect(() => read.setKeyValue('createdOn=1000;')).toThrow('no date')
  expect(() => read.setKeyValue('expiryDate=05/03/2016 14:30:00;')).toThrow('no date')
})

test('weekly sub-stockist sales end with status and week', () => {
  const sales = new StockistSubstockistWeeklySales().with({
    week: 9,
    status: 'PENDING',
    receiptsValue: 0,
    createdBy: 'E1',
  })
  expect(sales.getKeyValue()).toBe('receiptsValue=0;createdBy=E1;status=PENDING;week=9;')
})
