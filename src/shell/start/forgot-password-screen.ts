import { getTenantId } from '../../framework/client-manager.ts'
import { FrameworkContext } from '../../framework/context.ts'
import { executeService } from '../../framework/execute.ts'
import { User } from '../../framework/records/security.ts'
import { tell } from '../../toolkit/message-box.ts'
import { pageNavigator } from '../../toolkit/navigator.ts'
import { PageContainer } from '../../toolkit/page.ts'
import { ColumnPanel, WidgetLabel } from '../../toolkit/panel.ts'
import { TextField } from '../../toolkit/text-field.ts'
import { startButton, startField } from './start-widgets.ts'

const textField = (label: string, placeholder: string, autocomplete: AutoFill): TextField =>
  startField(new TextField({ label, labelSide: 'TOP', phone: true }), placeholder, autocomplete)

/** Has the server send a new password to the user's mail address. */
export class ForgotPasswordScreen extends PageContainer {
  readonly #userId = textField('User Id', 'UserID', 'username')
  readonly #email = textField('Mail ID', 'mailID', 'email')

  constructor() {
    super('forgotpassword')
    this.#email.getFieldInput().inputMode = 'email'
    this.head('ForgetPassword', [
      ['resources/images/icon/save.png', 'Send', () => this.submitForgotPassword()],
      ['resources/images/icon/clear.png', 'Clear', () => this.#clear()],
    ])
    this.setPageContent(new ColumnPanel('start-form').add(this.#userId, this.#email))
  }

  async submitForgotPassword(): Promise<void> {
    const userID = this.#userId.getTextFieldValue()?.trim()
    const emailID = this.#email.getTextFieldValue()?.trim()
    if (!userID) return tell('Enter your User ID')
    if (!emailID) return tell('Enter your email address')
    const entityId = getTenantId()
    const header = { module: 'SECURITY', action: 'RESET_PASSWORD', dataSource: 'RealTime', entityId, userID }
    const context = new FrameworkContext(header)
    context.addInputData('USER', new User().with({ userID, emailID, entityID: entityId }))
    const answer = await executeService(context, { remote: true })
    if (!answer.ok) return tell(answer.message)
    pageNavigator.showPage(new ForgotPasswordMessageScreen(), false)
  }

  #clear(): void {
    this.#userId.clearTextField()
    this.#email.clearTextField()
  }
}

class ForgotPasswordMessageScreen extends PageContainer {
  constructor() {
    super('forgotpasswordMsg')
    this.head('ForgetPassword')
    const login = startButton('login', () => this.goBack())
    const text = 'Your Password Has Been SuccessFully Sent To You MailID. Please Refer to It'
    this.setPageContent(new ColumnPanel('start-form').add(new WidgetLabel(text), login))
  }
}
