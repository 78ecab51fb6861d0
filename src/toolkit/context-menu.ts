import './context-menu.css'
import { ColumnPanel } from './panel.ts'
import { OverlayPopup } from './popup.ts'
import { element, Widget } from './widget.ts'

/** Entries to choose from, in a popup that closes with the choice. */
export class ContextMenu extends ColumnPanel {
  readonly popup = new OverlayPopup(true)

  constructor() {
    super('context-menu')
    this.popup.add(this)
  }

  addMenuItem(text: string, tap: () => void): void {
    const item = new Widget(element('button', '', text))
    item.on('click', () => {
      this.popup.hidePopup()
      tap()
    })
    this.add(item)
  }
}
