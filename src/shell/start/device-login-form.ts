import { getCommunicationMode, isRegistrationRequired } from '../../framework/client-manager.ts'
import { type FrameworkContext, LOGIN_REFUSED } from '../../framework/context.ts'
import { explain, isDamage } from '../../framework/execute.ts'
import type { UserDevice } from '../../framework/records/device.ts'
import { SystemParameterData } from '../../framework/records/foundation.ts'
import { is } from '../../framework/text.ts'
import { MobileButton } from '../../toolkit/button.ts'
import { picture } from '../../toolkit/icons.ts'
import { FormImage } from '../../toolkit/image.ts'
import { Link } from '../../toolkit/link.ts'
import { ask, tell } from '../../toolkit/message-box.ts'
import { pageNavigator } from '../../toolkit/navigator.ts'
import { type AnyWidget, Panel, WidgetLabel } from '../../toolkit/panel.ts'
import { PasswordField } from '../../toolkit/password-field.ts'
import { TextField } from '../../toolkit/text-field.ts'
import { element } from '../../toolkit/widget.ts'
import { runLocalStore } from '../local-store.ts'
import { phone } from '../phone.ts'
import { credentialsFault, registrationFault } from './checks.ts'
import { clearData, clearingWarning, mayClearData } from './clear-data.ts'
import {
  type Applicant,
  applicantOf,
  deviceState,
  moveRegistration,
  periodFault,
  readDeviceRecord,
  registrationEnd,
  registrationLack,
  registrationOutcome,
  sendRegistrationRequest,
  storeDeviceRecord,
} from './device-registration.ts'
import { showLogin } from './home.ts'
import { forgetLogin, hasLocalDatabase, sendDeviceLoginRequest } from './login.ts'
import { newLoginData } from './security-context.ts'
import { productLogo, startButton, startField, startImage } from './start-widgets.ts'

const options = (icon: string) => ({ icon: picture(icon), iconSide: 'LEFT', phone: true }) as const

type View = 'waiting' | 'login' | 'registration' | 'notice'

/** Registers the phone, where the firm wants that, and logs the user in. */
export class DeviceLoginForm extends Panel {
  readonly #userId = startField(new TextField(options('userName')), 'User ID', 'username')
  readonly #password = startField(new PasswordField(options('password')), 'Password', 'current-password')
  readonly #email = startField(
    new TextField(options('email'), Object.assign(element('input'), { type: 'email' })),
    'E-mail Address',
    'email',
  )
  readonly #notice = new Notice(() => this.start())
  readonly #views: Record<View, AnyWidget[]>
  readonly #clearData = startButton('Clear Data', () => this.#once(() => this.#onClearDataClick()))
  /** Only the start of the client logs in by itself: whoever comes back here wants to log in anew. */
  readonly #isStart = !pageNavigator.homePage
  /** The user for whom this phone is registered. */
  #owner = ''
  #view: View = 'waiting'
  #working = false
  /** The phone can answer the login itself. */
  #databaseAvailable = false

  constructor() {
    const form = element('form')
    // What is wrong is said in the client's own words.
    form.noValidate = true
    form.tabIndex = -1
    super('mobile-login-form', form)
    const login = startButton('Login')
    const register = startButton('Register')
    for (const { el } of [login, register]) el.type = 'submit'
    const waiting = startImage('otp-loader', 'login-waiting', 'Please wait')
    const lostPassword = new Link('Lost My Password', openForgotPassword)
    lostPassword.el.classList.add('lost-password')
    this.#clearData.el.classList.add('clear-data')
    this.#clearData.hide()
    this.#views = {
      waiting: [waiting],
      login: [this.#userId, this.#password, login, lostPassword],
      registration: [this.#userId, this.#password, this.#email, register, lostPassword],
      notice: [],
    }
    this.add(productLogo(), this.#notice, waiting, this.#userId, this.#password, login, this.#email, register)
    this.add(lostPassword, this.#clearData)
    this.#show('waiting')
    this.on('submit', event => {
      event.preventDefault()
      if (this.#view === 'login') this.#once(() => this.#onLoginClick())
      else if (this.#view === 'registration') this.#once(() => this.#onDeviceRegisterClick())
    })
  }

  /** While the work of one tap runs, further ones do nothing. */
  async #once(work: () => Promise<void>): Promise<void> {
    if (this.#working) return
    this.#working = true
    try {
      await work()
    } catch (error) {
      await tell(this.#explain(error), 'ERROR')
    } finally {
      this.#working = false
    }
  }

  /** Finds out what this phone may do, and asks for what is needed. */
  async start(): Promise<void> {
    this.#show('waiting')
    try {
      this.#databaseAvailable = await hasLocalDatabase()
      if (isRegistrationRequired()) await this.#onStoredDeviceRecord(await readDeviceRecord(this.#databaseAvailable))
      else this.#show('login')
      if (this.#databaseAvailable) this.#clearData.show(await mayClearData())
    } catch (error) {
      this.#show('notice', this.#explain(error))
    }
  }

  #explain(error: unknown): string {
    const [message, code] = explain(error)
    this.#offerClearing(code)
    return message
  }

  #offerClearing(code: string): void {
    if (isDamage(code)) this.#clearData.show()
  }

  async #onStoredDeviceRecord(device: UserDevice | undefined): Promise<void> {
    if (!device) return this.#askRegistration()
    this.#userId.setTextFieldValue(device.userId ?? '')
    const now = new Date()
    const state = deviceState(device, now)
    if (state === 'unregistered') return this.#askRegistration(registrationEnd(device, now) ?? periodFault(device, now))
    this.#owner = device.userId ?? ''
    if (state === 'pending') await this.#requestRegistration(await applicantOf(device))
    else if (getCommunicationMode() === 'ONLINE' && this.#isStart && device.isLoggedIn) await this.#logInBy(device)
    else this.#show('login')
  }

  async #logInBy(device: UserDevice): Promise<void> {
    const { login } = await applicantOf(device)
    const answer = await sendDeviceLoginRequest(login, false)
    if (answer.code === LOGIN_REFUSED) await forgetLogin(login)
    await this.#onLoginResponse(answer)
  }

  #askRegistration(why = 'Register this phone once, then log in.'): void {
    this.#show('registration', why)
  }

  async #onClearDataClick(): Promise<void> {
    if (!(await ask(`Do you want clear data${await clearingWarning()}`))) return
    await clearData()
    await tell('Clear data completed start register now!!!')
    location.reload()
  }

  async #onLoginClick(): Promise<void> {
    const [userId, password] = this.#typed()
    const fault = credentialsFault(userId, password)
    if (fault) return tell(fault)
    const isOther = !is(userId, this.#owner)
    if (isOther && isRegistrationRequired() && !this.#databaseAvailable) return this.#askRegistration()
    await this.#onLoginResponse(await sendDeviceLoginRequest(newLoginData(userId, password), this.#databaseAvailable))
  }

  async #onLoginResponse(answer: FrameworkContext): Promise<void> {
    if (answer.passwordChangeRequired) return changePassword(answer)
    if (answer.ok) {
      this.#password.clearTextField()
      const { onDeviceLoginResponse } = await import('./logged-in.ts')
      await onDeviceLoginResponse(answer, this.#databaseAvailable)
    }
    // After the first page has come, so that nobody sees the fields for a moment.
    this.#show('login')
    this.#offerClearing(answer.code)
    if (!answer.ok) await tell(answer.message)
  }

  async #onDeviceRegisterClick(): Promise<void> {
    const [userId, password, email] = this.#typed()
    const fault = registrationFault(userId, password, email)
    if (fault) return tell(fault)
    await this.#requestRegistration({ login: newLoginData(userId, password), email })
  }

  async #requestRegistration(applicant: Applicant): Promise<void> {
    this.#show('waiting')
    await this.#onDeviceAuthenticationResponse(applicant, await sendRegistrationRequest(applicant))
  }

  async #onDeviceAuthenticationResponse(applicant: Applicant, answer: FrameworkContext): Promise<void> {
    const outcome = registrationOutcome(answer)
    if (outcome === 'change password') return changePassword(answer)
    if (outcome === 'no connection') return this.#show('notice', answer.message, 'noconnectionfound')
    const mode = answer.output(SystemParameterData, 'ROLE_BASED_COMM')
    if (mode && phone.device.platform !== 'browser') await runLocalStore('COMM_MODE', mode)
    const lack = registrationLack(answer)
    if (outcome === 'register again') return this.#show('registration', lack ?? answer.message)
    if (outcome === 'registered' || outcome === 'refused') {
      const device = await storeDeviceRecord(applicant, answer, this.#databaseAvailable)
      this.#owner = device.userId ?? ''
      const now = new Date()
      const view = deviceState(device, now) === 'approved' ? 'login' : 'notice'
      const fault = outcome === 'registered' ? periodFault(device, now) : undefined
      return this.#show(view, lack ?? fault ?? answer.message)
    }
    const question =
      outcome === 'active elsewhere'
        ? 'You were already active in another device, Do you want to continue?'
        : 'You already have request in another device, Do you want to continue?'
    if (!(await (phone.device.platform === 'Win32NT' ? phone.confirm(question) : ask(question))))
      return this.#show('registration')
    await this.#onDeviceAuthenticationResponse(applicant, await moveRegistration(applicant, answer))
  }

  #typed(): [userId: string, password: string, email: string] {
    const password = this.#password.getTextFieldText() ?? ''
    return [(this.#userId.getTextFieldValue() ?? '').trim(), password, (this.#email.getTextFieldValue() ?? '').trim()]
  }

  #show(view: View, message = '', image = 'deviceauthentication'): void {
    this.#view = view
    const shown = new Set(this.#views[view])
    for (const parts of Object.values(this.#views)) for (const part of parts) part.show(shown.has(part))
    this.#notice.tell(message, image, view === 'notice')
    // The button that was tapped is gone, and the focus would go with it.
    if (view === 'waiting') this.el.focus()
  }
}

/** A picture and a message above the fields, or in their place with a way to try again. */
class Notice extends Panel {
  readonly #image = new FormImage()
  readonly #text = new WidgetLabel('', 'device-authentication-text')
  readonly #again = new MobileButton('Try again')

  constructor(again: () => void) {
    super('device-authentication')
    this.el.role = 'status'
    this.add(this.#image, this.#text, this.#again)
    this.on('click', () => {
      if (this.#again.visible) again()
    })
  }

  tell(text: string, image: string, alone: boolean): void {
    this.#image.address = `resources/images/${image}.png`
    this.#text.text = text
    this.#again.show(alone)
    this.el.classList.toggle('alone', alone)
    this.show(!!text)
  }
}

async function openForgotPassword(): Promise<void> {
  const { ForgotPasswordScreen } = await import('./forgot-password-screen.ts')
  pageNavigator.openPage(new ForgotPasswordScreen())
}

/** The server wants another password first; the way back leads to a new login. */
async function changePassword(answer: FrameworkContext): Promise<void> {
  const { ChangePasswordScreen } = await import('./change-password-screen.ts')
  await showLogin()
  pageNavigator.openPage(new ChangePasswordScreen(answer))
}
