import './popup.css'
import { openLayer } from './back.ts'
import { type AnyWidget, Panel } from './panel.ts'
import { element, type Release } from './widget.ts'

/** The popups on screen, the last opened on top. */
const open: Popup[] = []

/** A box over the page: a list to choose from, a picker, a dialog, a message. `hidden` tells that it has closed. */
export class Popup extends Panel {
  /** Closes when the user taps beside it. */
  autoHide: boolean
  /** Keeps the focus inside and the page below out of reach. */
  modal = false
  animated = false
  /** Closes on a key pressed outside. */
  keyHide = false
  /** Whether Escape and the phone's back button close it. */
  closable = true
  #end: Release | undefined
  #place: (() => void) | undefined
  declare readonly el: HTMLDialogElement

  constructor(className = '', autoHide = false) {
    super(`popup ${className}`.trim(), element('dialog'))
    this.autoHide = autoHide
    // The browser closes a modal dialog on Escape and on Android's back gesture.
    this.react('cancel', event => {
      // A file input inside tells its own cancelling.
      if (event.target !== this.el) return
      event.preventDefault()
      if (this.closable) this.hidePopup()
    })
    this.react('close', () => {
      if (!this.el.open) this.hidePopup()
    })
  }

  /** Puts the widget as the popup's content, in place of what it held. */
  override add(...children: AnyWidget[]): this {
    for (const child of children) child.parent?.remove(child)
    this.clear()
    return super.add(...children)
  }

  get showing(): boolean {
    return open.includes(this)
  }

  showPopup(): void {
    if (this.showing) return
    const { el } = this
    el.classList.toggle('animated', this.animated)
    // Outside of the topmost modal popup nothing can be tapped.
    const host = this.modal ? undefined : open.findLast(other => other.modal)
    ;(host?.el ?? document.body).append(el)
    open.push(this)
    if (this.modal) {
      el.setAttribute('closedby', this.closable ? 'closerequest' : 'none')
      el.showModal()
    } else {
      // `show()` would take the focus out of the field whose list this is.
      el.open = true
    }
    const closed = openLayer(() => {
      if (this.closable) this.hidePopup()
    }, this.closable)
    const stop = this.#watch()
    this.#end = () => {
      closed()
      stop()
    }
  }

  hidePopup(): void {
    const at = open.indexOf(this)
    if (at < 0) return
    open.splice(at, 1)
    this.#end?.()
    for (const above of open.slice(at).reverse()) {
      if (!this.el.contains(above.el)) continue
      if (above.autoHide) above.hidePopup()
      else document.body.append(above.el)
    }
    if (this.modal) this.el.close()
    else this.el.open = false
    this.el.remove()
    this.fire('hidden', undefined)
  }

  /** Shows the popup in the middle of the window. */
  centerPopup(): void {
    this.el.classList.add('centred')
    this.#place = undefined
    this.showPopup()
  }

  /** Below the widget, or above it where there is more room; always inside the window. */
  showPopupNextTo(widget: AnyWidget): void {
    this.showPopupPositioned((width, height) => {
      const box = widget.el.getBoundingClientRect()
      const below = box.bottom + height <= innerHeight || box.top < innerHeight - box.bottom
      this.setPopupPosition(Math.min(box.left, innerWidth - width), below ? box.bottom : box.top - height)
    })
  }

  /** `place` is given the popup's size and sets its position; again when the phone turns or its keyboard opens. */
  showPopupPositioned(place: (width: number, height: number) => void): void {
    this.showPopup()
    this.#place = () => place(this.el.offsetWidth, this.el.offsetHeight)
    this.#place()
  }

  setPopupPosition(left: number, top: number): void {
    this.el.classList.remove('centred')
    this.el.style.left = `${Math.max(left, 0)}px`
    this.el.style.top = `${Math.max(top, 0)}px`
  }

  setPopupWidth(width: string): void {
    this.el.style.width = width
  }

  setPopupHeight(height: string): void {
    this.el.style.height = height
  }

  setPopupKeyHide(keyHide: boolean): void {
    this.keyHide = keyHide
  }

  override show(visible = true): void {
    if (visible) this.showPopup()
    else this.hidePopup()
  }

  override get visible(): boolean {
    return this.showing
  }

  override release(): void {
    this.hidePopup()
    super.release()
  }

  /** Closes the popup on what happens outside of it. A popup opened later counts as inside. */
  #watch(): Release {
    const stop = new AbortController()
    const outside = (kind: string, hides: () => boolean) => {
      const check = (event: Event) => {
        const later = open.slice(open.indexOf(this) + 1)
        const inside = this.#holds(event) || later.some(popup => popup.el.contains(event.target as Node))
        if (!inside && hides()) this.hidePopup()
      }
      addEventListener(kind, check, { capture: true, passive: true, signal: stop.signal })
    }
    outside('pointerdown', () => this.autoHide)
    outside('keydown', () => this.keyHide)
    addEventListener('resize', () => this.#place?.(), { signal: stop.signal })
    // Nothing below a modal popup can scroll.
    outside('wheel', () => !this.modal)
    // The scroll that brought the tapped widget into sight is told in the next frame.
    requestAnimationFrame(() => outside('scroll', () => !this.modal))
    const onEscape = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || this.modal || !this.closable || open.at(-1) !== this) return
      event.preventDefault()
      this.hidePopup()
    }
    addEventListener('keydown', onEscape, { capture: true, signal: stop.signal })
    return () => stop.abort()
  }

  /** A tap on the backdrop has the dialog as its target, but lies outside its box. */
  #holds(event: Event): boolean {
    if (event.target !== this.el || !(event instanceof PointerEvent)) return this.el.contains(event.target as Node)
    const box = this.el.getBoundingClientRect()
    const { clientX: x, clientY: y } = event
    return x >= box.left && x <= box.right && y >= box.top && y <= box.bottom
  }
}

/** The popup with the switches that most screens pass: drop-down lists and pickers close on a tap beside them. */
export class OverlayPopup extends Popup {
  constructor(autoHide = false) {
    super('', autoHide)
  }
}

/** Closes the lists and pickers that belong to a page which leaves. Messages stay until they are answered. */
export function hideAutoPopups(): void {
  for (const popup of [...open]) if (popup.autoHide) popup.hidePopup()
}
