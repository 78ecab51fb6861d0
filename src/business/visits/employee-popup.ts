import { EmployeeDetail } from '../../records/people.ts'
import { loginSession } from '../../shell/login-session.ts'
import { request } from '../../shell/request.ts'
import { asking, choose } from '../../shell/widgets/questions.ts'
import { MobileButton } from '../../toolkit/button.ts'
import { OverlayDialog } from '../../toolkit/dialog.ts'
import { keepAsTyped } from '../../toolkit/field.ts'
import { tell } from '../../toolkit/message-box.ts'
import { RowPanel } from '../../toolkit/panel.ts'
import { MobileTextField } from '../../toolkit/text-field.ts'

/** Finds a colleague by the code, or by the name where that is offered; undefined when the user cancels. */
export function askForEmployee(
  isListed: (employee: EmployeeDetail) => boolean,
  { byName = false } = {},
): Promise<EmployeeDetail | undefined> {
  const code = new MobileTextField()
  code.setFieldPlaceholder('Employee Code')
  code.setFieldAutofocus(true)
  const name = new MobileTextField()
  name.setFieldPlaceholder('Or Employee Name')
  name.show(byName)
  for (const field of [code, name]) keepAsTyped(field.getFieldInput())

  const find = async (): Promise<EmployeeDetail | undefined> => {
    const wanted = new EmployeeDetail().with({
      employeeCode: code.getTextFieldValue()?.trim(),
      employeeName: name.getTextFieldValue()?.trim(),
    })
    const answer = await request('CALL_MANAGER', 'LOAD_EMPLOYEE_HIERARCHY', { EMPLOYEE_DETAILS: wanted })
    if (!answer.ok) return undefined
    const namesakes = answer.list(EmployeeDetail, 'EMP_LIST')
    const one = answer.output(EmployeeDetail, 'EMP_LIST') ?? (namesakes.length === 1 ? namesakes[0] : undefined)
    if (!one && namesakes.length) {
      const label = ({ employeeName, employeeCode }: EmployeeDetail): string => `${employeeName} (${employeeCode})`
      return (await choose('Employee', namesakes, label))?.[0]
    }
    if (!one) await tell('Please enter valid Employee Code')
    return one
  }

  const fill = (dialog: OverlayDialog, answer: (employee: EmployeeDetail) => void): void => {
    const ok = new MobileButton('OK', async () => {
      const found = await find()
      // Whoever asks takes part anyway.
      if (found && (isListed(found) || found.employeeCode === loginSession.sessionEmployeeCode))
        return tell('Employee Code already available')
      if (found) answer(found)
    })
    const cancel = new MobileButton('Cancel', () => dialog.hidePopup()).asSecond()
    dialog.add(code, name, new RowPanel('dialog-buttons').add(ok, cancel))
  }
  return asking('Enter Employee Code', fill, new OverlayDialog())
}
