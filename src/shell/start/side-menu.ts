import type { MobileMenu } from '../../framework/records/menu.ts'
import { MobileAccordionMenu, MobileAccordionMenuBar, MobileAccordionMenuItems } from '../../toolkit/accordion-menu.ts'
import { ContainerPanel, WidgetLabel } from '../../toolkit/panel.ts'
import { slideMenu } from '../../toolkit/slide-menu.ts'
import { openScreen } from '../features.ts'
import { loginSession } from '../login-session.ts'
import { logOut } from './home.ts'
import { startImage } from './start-widgets.ts'

/** Fills the side menu: who is logged in, and below the groups with their items, two levels in the order of the list. */
export function buildDeviceLoginSideMenu(menus: readonly MobileMenu[]): void {
  const bar = new MobileAccordionMenuBar()
  for (const group of menus.filter(menu => menu.parentID === undefined)) {
    const menu = new MobileAccordionMenu()
    menu.setAccordionMenuTitle(group.menuName ?? '')
    menu.setAccordionMenuId(group.menuID ?? '')
    for (const item of menus)
      if (item.parentID !== undefined && item.parentID === group.menuID) menu.items.add(menuItem(item))
    bar.addAccordionMenu(menu)
  }
  slideMenu().setSlideMenuContent(new MenuPagePanel(new ProfilePanel(), bar))
}

function menuItem({ menuName, imageName, serviceID = '' }: MobileMenu): MobileAccordionMenuItems {
  const item = new MobileAccordionMenuItems(menuName, imageName && `resources/menuIcons/${imageName}`)
  item.setMenuItemValue(serviceID)
  item.on('click', () => {
    slideMenu().close()
    // Nothing may lead back to the pages of who logs out.
    if (serviceID === 'LOGIN') logOut()
    else openScreen(serviceID)
  })
  return item
}

class MenuPagePanel extends ContainerPanel {
  constructor(profile: ProfilePanel, menu: MobileAccordionMenuBar) {
    super('menu-page')
    this.add(profile, menu)
  }
}

class ProfilePanel extends ContainerPanel {
  constructor() {
    super('mobileProfilePanelStyles')
    const { sessionUserName, sessionRoleTitle } = loginSession
    const lines = [sessionUserName, sessionRoleTitle].map(text => new WidgetLabel(text, 'userNameStyles setEllipse'))
    this.add(startImage('User Icon', 'userIconStyles'), new ContainerPanel('nameRoleContainerStyles').add(...lines))
  }
}
