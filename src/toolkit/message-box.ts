import './message-box.css'
import { Button } from './button.ts'
import { closeImage } from './dialog.ts'
import { picture } from './icons.ts'
import { Panel, WidgetLabel } from './panel.ts'
import { Popup } from './popup.ts'
import { element } from './widget.ts'

const kinds = {
  ALERT: ['Alert', 'error', 'Ok', 'Cancel'],
  CONFIRM: ['confirm', 'information', 'Yes', 'No'],
  ERROR: ['Error', 'error', 'Ok'],
  INFORMATION: ['Information', 'information', 'Ok'],
  QUESTION: ['Question', 'question', 'Yes', 'No'],
  PLAIN: ['confirm', 'information', 'Ok'],
  MESSAGE_ONLY: [],
  WARNING: ['Warning', 'warning', 'Ok'],
} as const

export type Type = keyof typeof kinds

const events = { Yes: 'YesClickEvent', No: 'NoClickEvent', Ok: 'OkClickEvent', Cancel: null } as const

/** A message over the page that waits for its answer. It closes first and then tells which button was pressed. */
export class MessageBoxBase extends Popup {
  readonly mainPanel = new Panel('message-box-main')
  readonly messageLabel = new WidgetLabel()

  constructor(type: Type = 'INFORMATION') {
    super(false, `message-box ${type.toLowerCase()}`)
    this.modal = true
    this.animated = true
    this.el.role = 'alertdialog'
    this.el.setAttribute('aria-describedby', this.messageLabel.ensureComponentId())
    const [title, icon, ...buttons] = kinds[type]
    const body = new Panel('message-box-body').add(this.messageLabel)
    if (title && icon) {
      this.el.setAttribute('aria-label', title)
      const close = closeImage(this, 'MessageBox_Close')
      const sign = element('span', 'poppanel_header_icon', picture(icon))
      this.mainPanel.el.append(element('header', '', sign, element('span', 'poppanel_header_Label', title), close))
      body.add(new Panel('message-box-buttons').add(...buttons.map(text => this.#button(text))))
    } else {
      this.closable = false
      this.messageLabel.el.className = 'popuppanel_message_label'
    }
    this.add(this.mainPanel.add(body))
  }

  setMessageBoxText(text: string): void {
    this.messageLabel.text = text
  }

  showMessageBox(): void {
    this.centerPopup()
  }

  hideMessageBox(): void {
    this.hidePopup()
  }

  #button(text: keyof typeof events): Button {
    const button = new Button(text, () => {
      this.hideMessageBox()
      const event = events[text]
      if (event) this.fire(event, undefined)
    })
    button.setButtonElementIds('Message-Box')
    if (text === 'No' || text === 'Cancel') button.asSecond()
    button.el.autofocus = text === 'Yes' || text === 'Ok'
    return button
  }
}

/** Asks for Yes or No. */
export class ConfirmationMessageBox extends MessageBoxBase {
  constructor() {
    super('CONFIRM')
  }
}

/** Tells something; the screen goes on with Ok. */
export class StatusMessageBox extends MessageBoxBase {}

/** Tells something. */
export class NoticeMessageBox extends StatusMessageBox {}

/** Asks a question: true for Yes, false for No, undefined when the box was closed without an answer. */
export function ask(question: string): Promise<boolean | undefined> {
  const box = new ConfirmationMessageBox()
  return new Promise(resolve => {
    box.on('YesClickEvent', () => resolve(true))
    box.on('NoClickEvent', () => resolve(false))
    closed(box, question, () => resolve(undefined))
  })
}

/** Tells something and goes on when the user has closed it. */
export function tell(text: string, type?: Type): Promise<void> {
  return new Promise(resolve => closed(new NoticeMessageBox(type), text, resolve))
}

function closed(box: MessageBoxBase, text: string, run: () => void): void {
  // The button's event follows the closing.
  box.on('hidden', () => queueMicrotask(run))
  box.setMessageBoxText(text)
  box.showMessageBox()
}
