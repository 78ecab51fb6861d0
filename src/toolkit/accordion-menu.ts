import './accordion-menu.css'
import { picture } from './icons.ts'
import { ContainerPanel } from './panel.ts'
import { element, newWidgetId, Widget } from './widget.ts'

const arrow = (icon: string): HTMLElement => element('span', 'accordion-arrow', picture(icon))

/** A group of the side menu: its title shows and hides its items. */
export class AccordionMenu extends ContainerPanel {
  readonly items = new ContainerPanel('', element('ul'))
  readonly #title = element('span')
  readonly #link = element('button', 'movra_vko_accordionmenu_a', this.#title, arrow('drop-down'))

  constructor() {
    super('movra_vko_accordionmenu', element('li'))
    this.#link.addEventListener('click', () => {
      this.expanded = !this.expanded
    })
    this.el.append(this.#link)
    this.add(this.items)
    this.expanded = false
    this.setAccordionMenuId(newWidgetId('menu-'))
  }

  get expanded(): boolean {
    return this.items.visible
  }

  set expanded(expanded: boolean) {
    this.items.show(expanded)
    this.#link.ariaExpanded = String(expanded)
  }

  setAccordionMenuTitle(title: string): void {
    this.#title.textContent = title
  }

  setAccordionMenuId(id: string): void {
    this.el.id = id
  }
}

/** The groups of the side menu; one is open at a time. */
export class AccordionMenuBar extends ContainerPanel {
  constructor() {
    super('accordion-menu-bar', element('ul'))
  }

  addAccordionMenu(menu: AccordionMenu): void {
    this.add(menu)
    menu.on('click', () => {
      for (const other of this.children) if (other !== menu && other instanceof AccordionMenu) other.expanded = false
      menu.el.scrollIntoView({ block: 'nearest' })
    })
  }
}

/** One entry of a group. */
export class AccordionMenuItems extends Widget {
  /** What the entry opens. */
  value = ''
  readonly #text: HTMLElement

  constructor(text = '', icon = '') {
    const label = element('span', '', text)
    const link = element('button', '', ...(icon ? [picture(icon)] : []), label, arrow('menu-item'))
    super(element('li', 'movra_vko_list_item', link), link)
    this.#text = label
  }

  setMenuItemText(text: string): void {
    this.#text.textContent = text
  }

  setMenuItemValue(value: string): void {
    this.value = value
  }
}

export class MobileAccordionMenu extends AccordionMenu {}
export class MobileAccordionMenuBar extends AccordionMenuBar {}
export class MobileAccordionMenuItems extends AccordionMenuItems {}
