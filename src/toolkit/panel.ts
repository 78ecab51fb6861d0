import './panel.css'
import { keepFocus } from './keep-focus.ts'
import { type AnyWidget, element, Widget, wrapping } from './widget.ts'

export type { AnyWidget }

/** A box that holds other widgets. A child belongs to one panel at a time. */
export class Panel<V = void> extends Widget<V> {
  readonly #children: AnyWidget[] = []

  constructor(className = '', el: HTMLElement = element('div')) {
    super(el)
    if (className) el.classList.add(...className.split(' '))
  }

  get children(): readonly AnyWidget[] {
    return this.#children
  }

  add(...children: AnyWidget[]): this {
    for (const child of children) this.insert(child, this.#children.length)
    return this
  }

  /** Adds the child in an element inside the panel; that element must be part of it already. */
  addInto(inner: HTMLElement, child: AnyWidget): this {
    this.#adopt(child, this.#children.length)
    inner.append(child.el)
    return this
  }

  /** Puts the children into an element inside the panel, in place of what it held. */
  protected showInto(inner: HTMLElement, ...children: AnyWidget[]): void {
    for (const old of this.#children.filter(child => child.el.parentElement === inner && !children.includes(child))) {
      this.remove(old)
      old.release()
    }
    inner.replaceChildren()
    for (const child of children) this.addInto(inner, child)
  }

  insert(child: AnyWidget, index: number): void {
    child.parent?.remove(child)
    const next = this.#children[index]
    this.#adopt(child, index)
    if (next?.el.parentElement === this.el) next.el.before(child.el)
    else this.el.append(child.el)
  }

  /** Takes the child out; it may be shown elsewhere. */
  remove(child: AnyWidget): void {
    const index = this.#children.indexOf(child)
    if (index < 0) return
    this.#children.splice(index, 1)
    child.parent = null
    keepFocus(child.el)
    child.el.remove()
  }

  /** Empties the panel for good: what its children own ends. Hide or `remove` what is to come back. */
  clear(): void {
    for (const child of this.#children.splice(0)) {
      child.parent = null
      keepFocus(child.el)
      child.el.remove()
      child.release()
    }
  }

  /** Shows exactly these; the others go for good. */
  showOnly(...children: AnyWidget[]): this {
    for (const child of children) child.parent?.remove(child)
    this.clear()
    return this.add(...children)
  }

  override release(): void {
    super.release()
    for (const child of this.#children) child.release()
  }

  #adopt(child: AnyWidget, index: number): void {
    child.parent?.remove(child)
    this.#children.splice(index, 0, child)
    child.parent = this
  }
}

/** Children in document flow. */
export class ContainerPanel extends Panel {}

/** Children from top to bottom. */
export class ColumnPanel<V = void> extends Panel<V> {
  constructor(className = '') {
    super(`column-panel ${className}`.trim())
  }
}

/** Children side by side. */
export class RowPanel extends Panel {
  constructor(className = '') {
    super(`row-panel ${className}`.trim())
  }

  /** Space between the children, in pixels. */
  set spacing(pixels: number) {
    this.el.style.gap = `${pixels}px`
  }
}

export class WidgetLabel extends Widget {
  constructor(text = '', className = '') {
    super(element('span', className, ...wrapping(text)))
  }

  get text(): string {
    return this.el.textContent ?? ''
  }

  set text(text: string) {
    this.el.replaceChildren(...wrapping(text))
  }
}
