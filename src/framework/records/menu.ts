import { B, record, text } from '../record.ts'

const wire = (name: string): string => `zentro.framework.menu.data.${name}`
const unwritten = { ...text, text: 'read' } as const

/** One entry of the side menu: a group, or an item that opens the screen of its service id. */
// biome-ignore format: one class, a few lines
export class MobileMenu extends record(wire('MobileMenu'), {
  channelID: text, menuID: text, menuName: text, serviceID: text, displayOrder: text, maintainHistory: text, $: B,
  parentID: unwritten, imageName: unwritten, roleId: unwritten, appId: unwritten,
}) {}

export class MenuData extends record(wire('MenuData'), {}) {}
export class ProductInfoData extends record(wire('ProductInfoData'), {}) {}
export class SubMenuData extends record(wire('SubMenuData'), {}) {}
