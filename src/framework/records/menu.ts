// biome-ignore-all format: one class, a few lines
import { B, record, text } from '../record.ts'

const unwritten = { ...text, text: 'read' } as const

/** One entry of the side menu: a group, or an item that opens the screen of its service id. */
export class MobileMenu extends record('zentro.framework.menu.data.MobileMenu', {
  channelID: text, menuID: text, menuName: text, serviceID: text, displayOrder: text, maintainHistory: text, $: B,
  parentID: unwritten, imageName: unwritten, roleId: unwritten, appId: unwritten,
}) {}

export class MenuData extends record('zentro.framework.menu.data.MenuData', {}) {}
export class ProductInfoData extends record('zentro.framework.menu.data.ProductInfoData', {}) {}
export class SubMenuData extends record('zentro.framework.menu.data.SubMenuData', {}) {}
