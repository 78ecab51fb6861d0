import { isStrongPassword } from '../../framework/passwords.ts'
import { is } from '../../framework/text.ts'
import { isEmail } from '../widgets/field-checks.ts'

/** Why these can't be sent, in words; empty when they can. */
export function credentialsFault(userId: string, password: string): string {
  if (!userId) return 'Please Enter User Id'
  return password ? '' : 'Please Enter Password'
}

export function registrationFault(userId: string, password: string, email: string): string {
  const fault = credentialsFault(userId, password)
  if (fault) return fault
  if (!email) return 'Please Enter email address'
  return isEmail(email) ? '' : 'Invalid email address'
}

export function newPasswordFault(old: string, password: string, confirmation: string): string {
  if (!old) return 'Please enter Old Password'
  if (!password) return 'Please enter New Password'
  if (!isStrongPassword(password))
    return 'Password length should be minimum 6 and contain atleast one  Numeric value and one character'
  if (!confirmation) return 'Please enter Confirm Password'
  if (password === old) return 'New Password should be different from old Password'
  if (!is(password, confirmation)) return 'New Password and confirm Password should be Same'
  return ''
}
