import './orders.css'
import { sendPictures } from '../../shell/pictures.ts'
import { showToast } from '../../shell/widgets/toast.ts'
import { MobileImageButton } from '../../toolkit/button.ts'
import { Panel, WidgetLabel } from '../../toolkit/panel.ts'

/** What the order comes to, and the button to the next step, within reach of the thumb. */
export class OrderFooter extends Panel {
  readonly #sum = new Panel('order-sum')
  readonly #caption = new WidgetLabel()
  readonly #amount = new WidgetLabel('', 'order-amount')

  constructor(next: string, go: () => void) {
    super('order-footer')
    const button = new MobileImageButton('resources/images/icon/tick.png', next)
    button.on('click', go)
    this.#sum.hide()
    this.add(this.#sum.add(this.#caption, this.#amount), button)
  }

  showAmount(caption: string, amount: string): void {
    this.#sum.show()
    this.#caption.text = caption
    this.#amount.text = amount
  }
}

/** After an order was saved: sends it and its pictures, and tells the user. */
export function orderSaved(): void {
  sendPictures()
  showToast('The order is saved.', 2000)
}
