import './start.css'
import { PageContainer } from '../../toolkit/page.ts'
import { DeviceLoginForm } from './device-login-form.ts'

/** The first page: registers the phone, once, and logs the user in. */
export class LoginScreen extends PageContainer {
  constructor() {
    super('LOGIN')
    this.el.classList.add('movra-mclient-login')
    const form = new DeviceLoginForm()
    this.setPageContent(form)
    form.start()
  }
}
