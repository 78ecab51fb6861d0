const phonePattern = /^\(?\d{3}\)?[- ]?\d{3}[- ]?\d{4}$/
const emailPattern = /^[A-Za-z0-9._%+-]+@(?:[A-Za-z0-9-]+\.){1,2}[A-Za-z]{2,4}$/

/** What is wrong with a phone number; nothing with a missing one. */
export function checkPhone(phone: string): string {
  if (!phone) return ''
  if (!phonePattern.test(phone)) return 'Please Enter Valid Phone Number'
  return phone.length === 10 || phone.length === 12 ? '' : 'Please Enter Valid Phone Number '
}

export const checkEmail = (email: string): string => (!email || emailPattern.test(email) ? '' : 'Invalid Email-Id')
