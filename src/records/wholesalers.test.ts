import { expect, test } from 'vitest'
import {
  AcmCouponDispatch,
  AcmCouponMap,
  WholeSalerInvoiceDetails,
  WholeSalerInvoiceReedemPoint,
  WholesellerMaster,
} from './wholesalers.ts'

test('a new invoice carries the words for its states, which are no columns', () => {
  const invoice = new WholeSalerInvoiceDetails()
  expect(invoice.getPropertyValue('Approved')).toBe('Waiting for Approval')
  expect(invoice.getPropertyValue('Reject')).toBe('Dis Approval')
  expect(invoice.columnList).not.toContain('Approved')
  expect(invoice.getKeyValue()).toBe('')
})

test('the amounts beside the points of a wholesaler travel over RPC only', () => {
  const row = new WholesellerMaster()
  row.setKeyValue('addedAmount=5;addedPoint=6;')
  expect([row.addedAmount, row.addedPoint]).toEqual([undefined, 6n])
  expect(row.with({ addedAmount: 5n }).getKeyValue()).toBe('addedPoint=6;')
  expect(WholesellerMaster.shape.rpcOrder[1]?.name).toBe('addedAmount')
})

test('the bonus of an invoice is written when its setter was used', () => {
  const points = new WholeSalerInvoiceReedemPoint().with({ reedemPoint: 3 }).setPropertyValue('bonusPoint', 4)
  expect(points.getKeyValue()).toBe('reedemPoint=3;')
  points.bonusPoint = 0
  expect(points.getKeyValue()).toBe('bonusPoint=0;reedemPoint=3;')
})

test('the two kinds of dispatched coupons do not read each other', () => {
  const dispatchDate = new Date(2016, 2, 5, 14, 7, 9)
  const [mapped, dispatched] = [new AcmCouponMap(), new AcmCouponDispatch()].map(c =>
    c.with({ dispatchDate }).getKeyValue(),
  )
  expect([mapped, dispatched]).toEqual([`dispatchDate=${dispatchDate.getTime()};`, 'dispatchDate=05/03/2016 14:07:09;'])
  expect(() => new AcmCouponDispatch().setKeyValue(`${mapped}`)).toThrow('no date')
  expect(() => new AcmCouponMap().setKeyValue(`${dispatched}`)).toThrow('no date')
})
