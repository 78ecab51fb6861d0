import { expect, test } from 'vitest'
import { FrameworkContext } from '../framework/context.ts'
import { readRpc, writeRpc } from '../framework/wire-rpc.ts'
import {
  ItemMasterCycleTransactionDetailsUpload,
  ItemMasterDispatch,
  ItemMasterDispatchExt,
  ItemMasterTransferandCancel,
} from './inventory.ts'

test('an uploaded cycle row takes no dates in milliseconds, base dates included', () => {
  const row = new ItemMasterCycleTransactionDetailsUpload()
  for (const key of ['dispatchDate', 'createdOn']) expect(() => row.setKeyValue(`${key}=1000;`)).toThrow('no date')
})

test('the planner’s dispatch has two columns of the item catalogue more', () => {
  const own = new Set(new ItemMasterDispatch().columnList)
  expect(new ItemMasterDispatchExt().columnList.filter(key => !own.has(key)).toSorted()).toEqual([
    'itemName',
    'productCode',
  ])
})

test('a transfer arrives over RPC with its check box and the base properties only', () => {
  const sent = new ItemMasterTransferandCancel().with({ id: '7', checkbox: true, createdBy: 'E1' })
  const answer = readRpc(
    writeRpc(new FrameworkContext().addInputData('T', sent)),
    () => new ItemMasterTransferandCancel(),
  )
  expect((answer.inputData.get('T') as ItemMasterTransferandCancel).getKeyValue()).toBe('createdBy=E1;checkbox=true;')
})
