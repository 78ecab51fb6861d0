import { type FrameworkContext, REFUSED } from '../../framework/context.ts'
import { User, UserSecurity } from '../../framework/records/security.ts'
import { tell } from '../../toolkit/message-box.ts'
import { pageNavigator } from '../../toolkit/navigator.ts'
import { PageContainer } from '../../toolkit/page.ts'
import { Panel } from '../../toolkit/panel.ts'
import { PasswordField } from '../../toolkit/password-field.ts'
import { element } from '../../toolkit/widget.ts'
import { showAlert } from '../alert.ts'
import { request } from '../request.ts'
import { newPasswordFault } from './checks.ts'
import { loginOnServer } from './login.ts'
import { newLoginData } from './security-context.ts'
import { startField } from './start-widgets.ts'

const passwordField = (label: string, autocomplete: AutoFill): PasswordField =>
  startField(new PasswordField({ label, labelSide: 'TOP', phone: true }), label, autocomplete)

/** Exchanges the password of the user whom the opening context's answer names. */
export class ChangePasswordScreen extends PageContainer {
  readonly #context: FrameworkContext
  readonly #fields = [
    passwordField('Old Password', 'current-password'),
    passwordField('New Password', 'new-password'),
    passwordField('Confirm New Password', 'new-password'),
  ]

  constructor(context: FrameworkContext) {
    super('ChangePassword')
    this.#context = context
    this.head('Change Password', [
      ['resources/images/icon/save.png', 'Save', () => this.submitPasswordChange()],
      ['resources/images/icon/clear.png', 'Clear', () => this.#clear()],
    ])
    // In a form the phone offers to keep the new password.
    this.setPageContent(new Panel('column-panel start-form', element('form')).add(...this.#fields))
  }

  submitPasswordChange(): Promise<void> {
    return this.once(async () => {
      const [old = '', password = '', confirmation = ''] = this.#fields.map(field => field.getTextFieldText() ?? '')
      const fault = newPasswordFault(old, password, confirmation)
      if (fault) return tell(fault)
      const user = this.#context.output(User, 'USER') ?? new User()
      const security = this.#context.output(UserSecurity, 'USER_SECURITY') ?? new UserSecurity()
      security.with({ userID: user.userID, OldPassword: old, password, lastChangeDate: new Date() })
      if (security.status === 'New' || security.status === 'Reset') {
        user.status = 'Active'
        security.status = 'Active'
      }
      const data = { USER: user, USER_SECURITY: security }
      const options = { action: 'UPDATE_USER_SECURITY', remote: true, handles: true } as const
      const answer = await request('SECURITY', '', data, options)
      // Where the answer to this or an earlier try was lost, the new password holds already.
      const holds = answer.code !== REFUSED && (await loginOnServer(newLoginData(user.userID ?? '', password))).ok
      if (!answer.ok && !holds) return showAlert(answer.message || 'Error occured. Cannot persist data')
      this.#clear()
      await tell('Your password has been changed.')
      pageNavigator.goBack()
    })
  }

  #clear(): void {
    for (const field of this.#fields) field.clearTextField()
  }
}
