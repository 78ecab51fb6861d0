import './icon-strip.css'
import { is } from '../../../framework/text.ts'
import type { DetailingIconExt } from '../../../records/detailing.ts'
import { parameters } from '../../../shell/parameters.ts'
import { phone } from '../../../shell/phone.ts'
import { Panel, WidgetLabel } from '../../../toolkit/panel.ts'
import { element, Widget } from '../../../toolkit/widget.ts'

const isOff = (group: string): boolean =>
  is(parameters.getSystemParameterValue('EDETAILING_ENABLE', group, `EDETAILING_ENABLE_${group}`), 'false')

/** The brands that can be shown: tiles over the whole page until one is chosen, then a narrow strip. */
export class IconStrip extends Panel {
  readonly #chosen: (icon: DetailingIconExt) => void
  /** The mark of the chosen brand. */
  readonly #mark: string
  #icons: readonly DetailingIconExt[] = []

  constructor(mark: string, chosen: (icon: DetailingIconExt) => void) {
    super('icon-strip')
    this.#mark = mark
    this.#chosen = chosen
  }

  /** Those that aren't filtered out. */
  get shownIcons(): readonly DetailingIconExt[] {
    return this.#icons.filter((_, i) => this.children[i]?.visible)
  }

  showIcons(icons: readonly DetailingIconExt[]): void {
    this.#icons = icons
    if (icons.length) this.showOnly(...icons.map(icon => this.#build(icon)))
    else this.showOnly(new WidgetLabel(' No Detailing contents are availble!!! ', 'no-contents'))
  }

  /** Shows some of the icons only. */
  filterIcons(isShown: (icon: DetailingIconExt) => boolean): void {
    for (const [i, icon] of this.#icons.entries()) this.children[i]?.show(isShown(icon))
  }

  select(icon: DetailingIconExt): void {
    for (const [i, child] of this.children.entries()) {
      const isChosen = this.#icons[i] === icon
      child.el.classList.toggle(this.#mark, isChosen)
      child.el.ariaCurrent = String(isChosen)
      if (isChosen) child.el.scrollIntoView({ block: 'nearest', inline: 'center' })
    }
  }

  #build(icon: DetailingIconExt): Widget {
    const { detailingCode = '', detailingLabel, detailingName = detailingCode, localFilePath } = icon
    const label = detailingLabel || detailingName
    const button = element('button')
    button.id = detailingCode
    button.title = label
    if (!isOff('IMAGE_CONFIG')) {
      // Stand there until the icon's file is on the phone.
      const initials = element('b', '', label.slice(0, 2))
      initials.ariaHidden = 'true'
      button.append(initials)
      const image = element('img')
      image.alt = ''
      image.onload = () => initials.replaceWith(image)
      if (localFilePath) image.src = phone.files.address(localFilePath)
    }
    if (!isOff('BRAND_NAME_CONFIG')) button.append(element('span', 'detailingLabel', label))
    const widget = new Widget(button)
    widget.on('click', () => this.#chosen(icon))
    return widget
  }
}
