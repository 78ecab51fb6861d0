import './context-menu.css'
import { ColumnPanel } from './panel.ts'
import { OverlayPopup } from './popup.ts'
import { type AnyWidget, element, Widget } from './widget.ts'

/** Entries to choose from, in a popup that closes with the choice. */
export class ContextMenu extends ColumnPanel {
  readonly popup = new OverlayPopup(true)

  constructor() {
    super('context-menu')
    this.popup.modal = true
    this.popup.add(this)
  }

  /** Opens at the widget, which has the focus again afterwards. */
  showMenuAt(widget: AnyWidget): void {
    // Not every browser focuses a button that is tapped.
    widget.el.focus()
    this.popup.showPopupNextTo(widget)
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
