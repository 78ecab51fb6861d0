import { expect, test } from 'vitest'
import { FrameworkContext } from '../framework/context.ts'
import { readRpc, writeRpc } from '../framework/wire.ts'
import {
  ItemMaster,
  ItemMasterCycleTransactionDetailsUpload,
  ItemMasterDispatch,
  ItemMasterDispatchExt,
  ItemMasterTransferandCancel,
  ItemTransactionExt,
  Timesheet,
} from './inventory.ts'

test.each([
  [ItemMaster, 'parentCode=P;createdBy=E1;itemCode=I;', 'itemCode=I;createdBy=E1;parentCode=P;'],
  [Timesheet, 'createdBy=E1;createdOn=5;noOfHours=7.50;', 'noOfHours=7.50;createdOn=5;createdBy=E1;'],
  [ItemTransactionExt, 'planedDate=0;plannedDate=5;itemTransactionExtraNumber=1;', 'planedDate=0;'],
  [ItemMasterDispatchExt, 'checkbox=TRUE;divisionCode=D;divsionCode=E;', 'divsionCode=E;checkbox=true;'],
  [
    ItemMasterTransferandCancel,
    'checkbox=yes;versionNo=2;entityID=X;createdBy=E1;id=7;',
    'id=7;createdBy=E1;versionNo=2;entityID=X;checkbox=false;',
  ],
  [
    ItemMasterCycleTransactionDetailsUpload,
    'createdOn=05/03/2016 23:10:00;dispatchDate=04/03/2016 00:00:00;dispatchQty=1;reclrNumber=L;',
    'dispatchDate=04/03/2016 00:00:00;reclrNumber=L;createdOn=05/03/2016 23:10:00;',
  ],
])('%o reads its keys and writes its own order', (Class, source, written) => {
  const read = new Class()
  read.setKeyValue(source)
  expect(read.getKeyValue()).toBe(written)
})

test('an uploaded cycle row takes no dates in milliseconds, base dates included', () => {
  const row = new ItemMasterCycleTransactionDetailsUpload()
  for (const key of ['dispatchDate', 'createdOn']) expect(() => row.setKeyValue(`${key}=1000;`)).toThrow('no date')
})

test('a timesheet writes typed fields only', () => {
  expect(new Timesheet().setPropertyValue('status', 'map').getKeyValue()).toBe('')
})

test('the planner’s dispatch has two columns of the item catalogue more', () => {
  const own = new Set(new ItemMasterDispatch().columnList)
  expect(new ItemMasterDispatchExt().columnList.filter(key => !own.has(key))).toEqual(['itemName', 'productCode'])
})

test('a transfer arrives over RPC with its check box and the base properties only', () => {
  const sent = new ItemMasterTransferandCancel().with({ id: '7', checkbox: true, createdBy: 'E1' })
  const answer = readRpc(
    writeRpc(new FrameworkContext().addInputData('T', sent)),
    () => new ItemMasterTransferandCancel(),
  )
  expect((answer.inputData.get('T') as ItemMasterTransferandCancel).getKeyValue()).toBe('createdBy=E1;checkbox=true;')
})
