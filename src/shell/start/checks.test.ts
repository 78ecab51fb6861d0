import { expect, test } from 'vitest'
import { newPasswordFault, registrationFault } from './checks.ts'

const weak = 'Password length should be minimum 6 and contain atleast one  Numeric value and one character'

test.each([
  ['', '', '', 'Please enter Old Password'],
  ['old123', '', '', 'Please enter New Password'],
  ['old123', 'ab123', 'ab123', weak],
  ['old123', 'abcdef', 'abcdef', weak],
  ['old123', '123456', '123456', weak],
  ['old123', 'ab123', '', weak],
  ['old123', 'abc123', '', 'Please enter Confirm Password'],
  ['abc123', 'abc123', 'abc123', 'New Password should be different from old Password'],
  ['abc123', 'Abc123', 'Abc123', ''],
  ['old123', 'abc123', 'abc124', 'New Password and confirm Password should be Same'],
  ['old123', 'abc123', 'ABC123', ''],
])('from "%s" to "%s", confirmed "%s": "%s"', (old, password, confirmation, fault) => {
  expect(newPasswordFault(old, password, confirmation)).toBe(fault)
})

test.each([
  ['', '', '', 'Please Enter User Id'],
  ['asha', '', '', 'Please Enter Password'],
  ['asha', 'secret', '', 'Please Enter email address'],
  ['asha', 'secret', 'asha@firm', 'Invalid email address'],
  ['asha', 'secret', 'asha@firm.example!', 'Invalid email address'],
  ['asha', 'secret', 'a.s-h%a+1@sub.firm.Example', ''],
])('user "%s", password "%s", e-mail "%s": "%s"', (userId, password, email, fault) => {
  expect(registrationFault(userId, password, email)).toBe(fault)
})
