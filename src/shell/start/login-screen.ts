import { PageContainer } from '../../toolkit/page.ts'
import { DeviceLoginForm } from './device-login-form.ts'
import { prepareFirst } from './home.ts'
import { showLoginBackground } from './start-widgets.ts'

/** The first page: registers the phone, once, and logs the user in. */
export class LoginScreen extends PageContainer {
  constructor() {
    super('LOGIN')
    showLoginBackground(this)
    const form = new DeviceLoginForm()
    this.setPageContent(form)
    form.start()
    prepareFirst()
  }
}
