import './orders.css'
import { sendPictures } from '../../shell/pictures.ts'
import { showToast } from '../../shell/widgets/toast.ts'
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

  /** Can't be tapped while the order is saved. Answers whether it is, and then tells the user. */
  async save(send: () => Promise<boolean>): Promise<boolean> {
    this.enabled = false
    const isSaved = await send()
    this.enabled = true
    if (!isSaved) return false
    sendPictures()
    showToast('The order is saved.', 2000)
    return true
  }
}
