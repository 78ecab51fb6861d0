import './flip-switch.css'
import { element, Widget } from './widget.ts'

/**
 * A switch that shows either its "on" or its "off" side. Its value-change event tells to which the user has turned it; true
 * is "on". Click handlers run before it turns: one that refuses the change sets the opposite of what it wants to keep.
 */
export class FlipSwitch extends Widget<boolean> {
  readonly #panel = element('span')
  readonly #label = element('span')
  readonly #square = element('span')
  #texts = { on: 'On', off: 'Off' }
  #value = true

  constructor() {
    const el = element('button', 'flip-switch')
    el.role = 'switch'
    super(el)
    this.#panel.append(this.#label, this.#square)
    el.append(this.#panel)
    this.react('click', () => {
      this.setFlipSwitchValue(!this.#value)
      this.fire('value', this.#value)
    })
    this.#draw()
  }

  get value(): boolean {
    return this.#value
  }

  setFlipSwitchValue(value: boolean): void {
    this.#value = value
    this.#draw()
  }

  setFlipSwitchOnText(text: string): void {
    this.#texts.on = text
    this.#draw()
  }

  setFlipSwitchOffText(text: string): void {
    this.#texts.off = text
    this.#draw()
  }

  setFlipSwitchSize(width: string, height: string): void {
    Object.assign(this.#panel.style, { minWidth: width, minHeight: height })
  }

  setFlipSwitchVisible(visible: boolean): void {
    this.show(visible)
  }

  #draw(): void {
    const side = this.#value ? 'on' : 'off'
    this.el.ariaLabel = `${this.#texts.on} / ${this.#texts.off}`
    this.el.ariaChecked = String(this.#value)
    this.#panel.className = `movra_vko_flipswitch_${side}`
    this.#label.className = `default-label movra_vko_flipswitch_${side}_label`
    this.#label.textContent = this.#texts[side]
    this.#square.className = `movra_vko_flipswitch_${side}_square movra_vko_mobile_flipswitch_${side}_square`
  }
}

export class MobileFlipSwitch extends FlipSwitch {}
