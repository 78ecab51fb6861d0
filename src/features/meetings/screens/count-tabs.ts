import '../../../shell/widgets/swipe-tabs.css'
import { element, Widget } from '../../../toolkit/widget.ts'

/** Names with a count each, of which one is chosen. The value-change event tells the code of the one that is tapped. */
export class CountTabs<C extends string> extends Widget<C> {
  readonly #tabs = new Map<C, HTMLButtonElement>()
  readonly #names: Record<C, string>

  constructor(names: Record<C, string>) {
    super(element('div', 'tabPanelHeadersPanel count-tabs'))
    this.el.role = 'tablist'
    this.#names = names
    for (const code of Object.keys(names) as C[]) {
      const tab = element('button', 'tab-header', names[code])
      tab.role = 'tab'
      tab.addEventListener('click', () => this.fire('value', code))
      this.#tabs.set(code, tab)
      this.el.append(tab)
    }
  }

  mark(chosen: C | undefined, countOf: (code: C) => number): void {
    for (const [code, tab] of this.#tabs) {
      tab.textContent = `${this.#names[code]} - ${countOf(code)}`
      tab.classList.toggle('selectedHeaderStyle', code === chosen)
      tab.ariaSelected = String(code === chosen)
    }
  }
}
