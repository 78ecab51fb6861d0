import './theme.css'
import { keepFocus } from './keep-focus.ts'

/** What widgets tell: the browser's own events, a new value, and the toolkit's own. Widgets with more add them here. */
interface Kinds<V> extends HTMLElementEventMap {
  value: V
  YesClickEvent: undefined
  NoClickEvent: undefined
  OkClickEvent: undefined
  EnableEvent: undefined
  DisableEvent: undefined
  ListRowChosenEvent: number
  /** A popup has closed. */
  hidden: undefined
}

type Handler = (event: never) => void
export type Release = () => void

let componentIds = 0
let widgetIds = 0

/** The id of the next form element: "movra-vko-0", "movra-vko-1" and so on. */
export const newWidgetId = (kind = ''): string => `movra-vko-${kind}${widgetIds++}`

/** An element with its class names and content; texts are set as text. A button sends no form by itself. */
export function element<K extends keyof HTMLElementTagNameMap>(
  tag: K,
  className = '',
  ...content: (Node | string)[]
): HTMLElementTagNameMap[K] {
  const el = document.createElement(tag)
  if (el instanceof HTMLButtonElement) el.type = 'button'
  if (className) el.className = className
  el.append(...content)
  return el
}

const compound = /(\S*?(?:\w[-/@(]\w|[a-z]{3}[A-Z][a-z])\S*)/
const joint = /(?<=[/@.])|(?<=-)(?=[A-Za-z]{4})|(?<=[a-z]{3})(?=[A-Z(])/

/**
 * A text for `element`. Whatever browsers would break too early or not at all, such as days, addresses and "Price/Unit", goes
 * to the next line as a whole. What is longer than a line is broken between its parts; what is as short as a day has none.
 */
export const wrapping = (text: string): (Node | string)[] =>
  text.split(compound).map((part, i) => {
    if (i % 2 === 0) return part
    const [first = '', ...more] = part.split(joint)
    const look = more.length || part.length > 14 ? 'compound' : 'whole'
    return element('span', look, first, ...more.flatMap(next => [element('wbr'), next]))
  })

/** A widget of any value type. */
export interface AnyWidget
  extends Pick<Widget, 'el' | 'parent' | 'release' | 'show' | 'hide' | 'visible' | 'ensureComponentId'> {
  on<K extends keyof HTMLElementEventMap>(kind: K, run: (event: HTMLElementEventMap[K]) => void): Release
}

/**
 * One element with behaviour. `V` is what its value-change event carries.
 *
 * The names of widgets and of their methods are promised to others, so that some stay which nothing here calls.
 */
export class Widget<V = void> {
  readonly el: HTMLElement
  /** The panel that shows this widget. */
  parent: { remove(child: AnyWidget): void } | null = null
  readonly #source: HTMLElement
  #handlers: Map<string, Handler[]> | undefined
  #reactions: Map<string, Handler[]> | undefined
  #owned: Release[] | undefined

  /** Fields give the input as `source`: browser events are heard there. */
  constructor(el: HTMLElement, source = el) {
    this.el = el
    this.#source = source
  }

  /** Hears an event, in order of registration and before the widget's own reaction. The answer ends the hearing. */
  on<K extends keyof Kinds<V>>(kind: K, run: (event: Kinds<V>[K]) => void): Release {
    this.#handlers ??= new Map()
    return this.#register(this.#handlers, kind, run)
  }

  /** The widget's own reaction to a browser event; runs after the handlers of `on`. */
  protected react<K extends keyof HTMLElementEventMap>(kind: K, run: (event: HTMLElementEventMap[K]) => void): Release {
    this.#reactions ??= new Map()
    return this.#register(this.#reactions, kind, run)
  }

  /** Tells the handlers of `on`; they have run when this returns. */
  protected fire<K extends keyof Kinds<V>>(kind: K, event: Kinds<V>[K]): void {
    call(this.#handlers?.get(kind), event)
  }

  /**
   * Ends with this widget: a timer's or a watch's end, a handler on something that outlives it, a popup.
   * Handlers on its own parts end by themselves.
   */
  own<T extends Release | Pick<AnyWidget, 'release'>>(thing: T): T {
    this.#owned ??= []
    this.#owned.push(typeof thing === 'function' ? thing : () => thing.release())
    return thing
  }

  /** Ends what this widget owns. Called when its page or its place is gone for good. */
  release(): void {
    const owned = this.#owned
    this.#owned = undefined
    for (const end of owned ?? []) end()
  }

  show(visible = true): void {
    if (!visible) keepFocus(this.el)
    this.el.hidden = !visible
  }

  hide(): void {
    this.show(false)
  }

  get visible(): boolean {
    return !this.el.hidden
  }

  /** The element's id; an element without one gets "x-auto-" and a number. */
  ensureComponentId(): string {
    this.el.id ||= `x-auto-${componentIds++}`
    return this.el.id
  }

  #register(lists: Map<string, Handler[]>, kind: string, run: Handler): Release {
    if (!this.#handlers?.has(kind) && !this.#reactions?.has(kind)) {
      this.#source.addEventListener(kind, event => {
        call(this.#handlers?.get(kind), event)
        call(this.#reactions?.get(kind), event)
      })
    }
    const list = lists.get(kind) ?? []
    lists.set(kind, [...list, run])
    return () => {
      const now = lists.get(kind) ?? []
      const at = now.indexOf(run)
      if (at >= 0) lists.set(kind, now.toSpliced(at, 1))
    }
  }
}

function call(handlers: Handler[] | undefined, event: unknown): void {
  for (const run of handlers ?? []) run(event as never)
}
