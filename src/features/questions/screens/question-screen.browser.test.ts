import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { CallManagerData } from '../../../records/calls.ts'
import { pageNavigator } from '../../../toolkit/navigator.ts'
import { startOnline } from '../../test-online.ts'
import { CqmQuestionScreen } from './question-screen.ts'

const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()

test('a question is saved where the firm holds a landline, and a changed number has to be one', async () => {
  const sent = await startOnline({})
  const doctor = {
    customerCode: 'D1',
    customerName: 'Dr 1',
    phoneNumber: '08472-220011 ',
    emailId: 'd1@clinic.example',
  }
  pageNavigator.openPage(new CqmQuestionScreen(new CallManagerData().with(doctor)))
  await tap('Add question')
  await page.getByRole('dialog').getByRole('textbox').fill('Is it in stock?')
  await tap('OK')
  const number = page.getByPlaceholder('Phone Number')
  await number.fill('08472-220012')
  await tap('Save')
  await expect.element(page.getByText('Please Enter Valid Phone Number')).toBeVisible()
  await tap('Ok')
  await number.fill('08472-220011')
  await tap('Save')
  await expect.element(page.getByText('Saved successfully.')).toBeVisible()
  const { CQM_QUESTION_LIST: questions, ...contacts } = sent('CQM_QUESTION_SAVE_DATA') ?? {}
  expect([questions, contacts]).toEqual([[expect.objectContaining({ questiondesc: 'Is it in stock?' })], {}])
})
