import './orders.css'
import { MobileImageButton } from '../../toolkit/button.ts'
import { Panel, WidgetLabel } from '../../toolkit/panel.ts'

/** The step that follows, within reach of the thumb, and what the order comes to. */
export class OrderFooter extends Panel {
  readonly #sum = new Panel('order-sum')
  readonly #caption = new WidgetLabel()
  readonly #amount = new WidgetLabel('', 'order-amount')
  readonly #next: MobileImageButton

  constructor(next: string, go: () => void) {
    super('order-footer')
    this.#next = new MobileImageButton('resources/images/icon/tick.png', next)
    this.#next.on('click', go)
    this.#sum.hide()
    this.add(this.#sum.add(this.#caption, this.#amount), this.#next)
  }

  showAmount(caption: string, amount: string): void {
    this.#sum.show()
    this.#caption.text = caption
    this.#amount.text = amount
  }

  set enabled(enabled: boolean) {
    this.#next.setButtonEnabled(enabled)
  }
}
