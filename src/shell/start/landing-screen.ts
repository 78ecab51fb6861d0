import { FrameworkContext } from '../../framework/context.ts'
import { pageNavigator } from '../../toolkit/navigator.ts'
import { PageContainer } from '../../toolkit/page.ts'
import { ColumnPanel } from '../../toolkit/panel.ts'
import { menuButton } from '../../toolkit/slide-menu.ts'
import { loginSession } from '../login-session.ts'
import { leave } from './home.ts'
import { startButton } from './start-widgets.ts'

/** A plain first page, for roles that have no page of their own. */
export class LandingPageScreen extends PageContainer {
  constructor(context: FrameworkContext) {
    super('LandingPage')
    const header = this.head('Landing Page', [['resources/images/icon/back.png', 'Back', () => leave(this)]])
    header.setPageHeaderLeftWidget(menuButton())
    const button = startButton('change password', async () => {
      const { ChangePasswordScreen } = await import('./change-password-screen.ts')
      pageNavigator.openPage(new ChangePasswordScreen(context))
    })
    this.setPageContent(new ColumnPanel('start-form').add(button))
  }
}

/** For the menu, which has no answer of a login to hand on. */
export const newLandingPage = (): LandingPageScreen =>
  new LandingPageScreen(new FrameworkContext().addOutputData('USER', loginSession.sessionUser))
