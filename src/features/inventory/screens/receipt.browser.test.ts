import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { addDays, getToday } from '../../../framework/days.ts'
import { sql } from '../../../framework/sql.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { startCalls } from '../../calls/screens/test-call.ts'
import { feature } from '../index.ts'
import { InventoryMaintenanceScreen } from './inventory-maintenance-screen.ts'

const button = (name: string) => page.getByRole('button', { name, exact: true })

test('a parcel is received with its day, and a difference with its reason', async () => {
  const sent = {
    employeeId: 'E1',
    accountManagerCode: 'AM1',
    dispatchQuantity: 10,
    receivedQuantity: 0,
    status: 'Pending',
  }
  const { db } = await startCalls(
    {
      sfa_mm_item_master: ['Cup', 'Pen'].map(itemName => ({ itemCode: itemName, itemName })),
      sfa_mm_item_master_dispatch: ['Cup', 'Pen'].map(itemCode => ({
        itemDispatchId: itemCode,
        itemCode,
        dispatchDate: addDays(getToday(), -2),
        ...sent,
      })),
      fw_list_value: [{ domain: 'SAMPLE_REMARKS', code: 'RMK002', description: 'Short' }],
    },
    {},
    1,
    [feature],
  )
  pageNavigator.openPage(new InventoryMaintenanceScreen())
  await button('Open').click()
  await expect.element(page.getByText('Please select Received Date')).toBeVisible()
  await button('Ok').click()
  await page.getByLabelText('Recv.Dt').click()
  await button('Today').click()
  await button('Open').click()

  await button('Pen').click()
  await page.getByLabelText('Received.Qty').nth(1).fill('8')
  await button('Save').click()
  await expect
    .element(page.getByRole('status'))
    .toHaveTextContent('You have received shortage quantity provide remarks for item Pen')
  await page.getByLabelText('Remarks').nth(1).click()
  await page.getByText('Short', { exact: true }).click()
  await button('Save').click()

  await expect.element(page.getByLabelText('Recv.Dt')).not.toBeInTheDocument()
  expect(
    await db.rows(sql`select itemcode, availablequantity as left, remarks, receiveddate
      from sfa_mm_item_master_dispatch order by itemcode`),
  ).toEqual([
    { itemcode: 'Cup', left: 10, remarks: '', receiveddate: getToday().getTime() },
    { itemcode: 'Pen', left: 8, remarks: 'RMK002', receiveddate: getToday().getTime() },
  ])
})
