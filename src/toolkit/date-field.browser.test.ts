import { afterEach, beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { MobileDateField } from './date-field.ts'
import { hideAutoPopups } from './popup.ts'

let field: MobileDateField
const told: unknown[] = []

beforeEach(() => {
  told.length = 0
  field = new MobileDateField('Leave From')
  field.on('value', date => told.push(date))
  document.body.append(field.el)
})

afterEach(() => {
  hideAutoPopups()
  document.body.replaceChildren()
})

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const why = 'Please Enter date in dd-MM-yyyy format'

test.each([
  ['15-08-2024', '15-08-2024', new Date(2024, 7, 15), ''],
  ['31-02-2021', '03-03-2021', new Date(2021, 2, 3), ''],
  ['00-05-2021', '00-05-2021', null, why],
  ['15-08-24', '15-08-24', null, why],
  ['soon', 'soon', null, why],
  ['', '', null, ''],
])('typed "%s" shows "%s"', async (typed, text, date, reason) => {
  await userEvent.fill(field.getFieldInput(), typed)
  await userEvent.tab()
  expect([field.getFieldInput().value, field.getDateFieldValue()]).toEqual([text, date])
  expect(field.getFieldInput().title).toBe(reason)
  expect(told).toEqual([])
})

test('a day of another month and year is chosen and told once', async () => {
  field.setDateFieldValue(new Date(2024, 0, 31, 17, 30))
  expect(field.getDateFieldValue()).toEqual(new Date(2024, 0, 31))
  await userEvent.click(field.getFieldInput())
  await button('Next month').click()
  await userEvent.fill(page.getByRole('spinbutton'), '1996')
  await button('Previous year').click()
  await button('Previous month').click()
  await button('Tue 31 Jan 1995').click()
  expect(told).toEqual([new Date(1995, 0, 31)])
  expect(field.getFieldInput().value).toBe('31-01-1995')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})

test.each([
  ['an optional date is taken back', false, new Date(), ''],
  ['there is none', false, null, 'none'],
  ['it can only be changed', true, new Date(), 'none'],
])('what the keyboard does where %s', async (_, required, date, mode) => {
  field.setDateFieldRequired(required)
  field.setDateFieldValue(date)
  expect(field.getFieldInput().inputMode).toBe('none')
  await userEvent.click(field.getFieldInput())
  expect(field.getFieldInput().inputMode).toBe(mode)
})

test('the keys reach every day, and Today chooses today', async () => {
  field.setDateFieldValue(new Date(2024, 1, 28))
  field.getFieldInput().focus()
  await userEvent.keyboard('{ArrowDown}{ArrowRight}{ArrowRight}{ArrowDown}{Enter}')
  expect(field.getDateFieldValue()).toEqual(new Date(2024, 2, 8))
  await userEvent.click(field.getFieldInput())
  await button('Today').click()
  expect(field.getDateFieldValue()?.toDateString()).toBe(new Date().toDateString())
  expect(told).toHaveLength(2)
})
