import './popup.css'
import { openLayer } from './back-button.ts'
import { type AnyWidget, Panel } from './panel.ts'
import { ignoreSecondTap } from './second-tap.ts'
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
  /** The widget that it stands next to. */
  #beside: HTMLElement | undefined
  #isSeen = false
  declare readonly el: HTMLDialogElement

  constructor(autoHide = false, className = '') {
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
      ignoreSecondTap()
    } else {
      // `show()` would take the focus out of the field whose list this is.
      el.open = true
    }
    // A dialog that must be answered takes the back button: no page below it is left. What only says "wait" does not.
    const closed = openLayer(() => {
      if (this.closable) this.hidePopup()
    }, this.closable || this.modal)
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
    if (this.modal) ignoreSecondTap()
    this.fire('hidden', undefined)
  }

  /** Shows the popup in the middle of the window. */
  centerPopup(): void {
    this.el.classList.add('centred')
    this.#place = undefined
    this.#beside = undefined
    this.showPopup()
  }

  /** Below the widget, or above it where there is more room; all of it inside what the keyboard leaves of the window. */
  showPopupNextTo(widget: AnyWidget): void {
    this.#beside = widget.el
    this.showPopupPositioned(() => {
      const { el } = this
      const box = widget.el.getBoundingClientRect()
      const { top, bottom } = visibleWindow()
      const above = box.top - top
      const below = bottom - box.bottom
      el.style.maxHeight = `${bottom - top}px`
      // A list is no higher than this, so that the field below or above it can be seen while it is typed into.
      el.style.setProperty('--room', `${Math.max(above, below)}px`)
      const { offsetHeight: height } = el
      const wanted = height <= below || above < below ? box.bottom : box.top - height
      this.setPopupPosition(box.left, Math.max(top, Math.min(wanted, bottom - height)))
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
    // Nothing lies below a notch.
    this.el.style.left = `clamp(var(--safe-left), ${left}px, 100vw - var(--safe-right) - ${this.el.offsetWidth}px)`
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

  /** Closes the popup on what happens outside of it. A popup opened later counts as inside, and so does its own field. */
  #watch(): Release {
    const stop = new AbortController()
    const { signal } = stop
    const outside = (kind: string, hides: () => boolean) => {
      const check = (event: Event) => {
        const later = open.slice(open.indexOf(this) + 1)
        const inside = this.#holds(event) || later.some(popup => popup.el.contains(event.target as Node))
        if (!inside && hides()) this.hidePopup()
      }
      addEventListener(kind, check, { capture: true, passive: true, signal })
    }
    // A tap that began on a modal popup must end there, or it would do what lies below, too.
    outside(this.modal ? 'click' : 'pointerdown', () => this.autoHide)
    outside('keydown', () => this.keyHide)
    // Nothing below a modal popup can scroll. What only says "wait" stays while a page still glides, or its keyboard closes.
    const yields = () => !this.modal && this.closable
    outside('wheel', () => yields() && !this.#beside)
    // The scroll that brought the tapped widget into sight is told in the next frame.
    requestAnimationFrame(() => outside('scroll', () => yields() && !this.#follows()))
    for (const kind of ['resize', 'scroll']) visualViewport?.addEventListener(kind, () => this.#follows(), { signal })
    const onEscape = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || this.modal || !this.closable || open.at(-1) !== this) return
      event.preventDefault()
      this.hidePopup()
    }
    addEventListener('keydown', onEscape, { capture: true, signal })
    return () => stop.abort()
  }

  /** Keeps its place while something scrolls or the keyboard opens; false once its widget has been scrolled away. */
  #follows(): boolean {
    this.#place?.()
    if (!this.#beside) return false
    const wasSeen = this.#isSeen
    const { top, bottom } = this.#beside.getBoundingClientRect()
    this.#isSeen = bottom > 0 && top < innerHeight
    return this.#isSeen || !wasSeen
  }

  /** A tap on the backdrop has the dialog as its target, but lies outside its box. */
  #holds(event: Event): boolean {
    const target = event.target as Node
    if (target !== this.el || !(event instanceof MouseEvent))
      return this.el.contains(target) || Boolean(this.#beside?.contains(target))
    const box = this.el.getBoundingClientRect()
    const { clientX: x, clientY: y } = event
    return x >= box.left && x <= box.right && y >= box.top && y <= box.bottom
  }
}

/** What the on-screen keyboard leaves of the window. */
function visibleWindow(): { top: number; bottom: number } {
  const { offsetTop: top, height } = visualViewport as VisualViewport
  return { top, bottom: top + height }
}

/** The popup with the switches that most screens pass: drop-down lists and pickers close on a tap beside them. */
export class OverlayPopup extends Popup {}

/** Closes the lists and pickers that belong to a page which leaves. Messages stay until they are answered. */
export function hideAutoPopups(): void {
  for (const popup of [...open]) if (popup.autoHide) popup.hidePopup()
}
