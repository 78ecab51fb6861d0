import type { Release } from './widget.ts'
import { hearWindow } from './window-events.ts'

/**
 * The phone's back button. The browser's history holds one entry for everything that can be gone back from: each
 * page on the way back, and each open popup or menu, which close first.
 */
const layers: { close: () => void; counts: boolean }[] = []
let page = { steps: 0, back: () => {} }
let entries: number = globalThis.history?.state?.entries ?? 0
let travelling = false
let due = false

/** Something opened over the page: `close` is what back does to it. The answer tells that it has closed. */
export function openLayer(close: () => void, counts = true): Release {
  const layer = { close, counts }
  layers.push(layer)
  settle()
  return () => {
    layers.splice(layers.indexOf(layer), 1)
    settle()
  }
}

/** How many pages back leads through, and how the page shown now is left. */
export function setPageBack(steps: number, back: () => void): void {
  page = { steps, back }
  settle()
}

const wanted = (): number => layers.filter(layer => layer.counts).length + page.steps

/** Brings the browser's history in line, once for all that changes in one go. */
function settle(): void {
  if (due) return
  due = true
  queueMicrotask(() => {
    due = false
    if (travelling) return
    while (entries < wanted()) history.pushState({ entries: ++entries }, '')
    if (entries === wanted()) return
    travelling = true
    history.go(wanted() - entries)
  })
}

hearWindow('popstate', event => {
  const gone = entries - (event.state?.entries ?? 0)
  entries -= gone
  if (!travelling) for (let i = 0; i < gone && wanted() > entries; i++) (layers.at(-1)?.close ?? page.back)()
  travelling = false
  settle()
})
