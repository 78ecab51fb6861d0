/**
 * Called before something goes away or is disabled. Whoever works by keys or by ear and has the focus in it goes on at its
 * place, not at the window's top; what only moves keeps it.
 */
export function keepFocus(gone: HTMLElement): void {
  const focused = document.activeElement
  if (!(focused instanceof HTMLElement) || !gone.contains(focused)) return
  const places: HTMLElement[] = []
  for (let el: HTMLElement | null = focused; el && el !== document.body; el = el.parentElement) places.push(el)
  queueMicrotask(() => {
    // Whoever took it away may have put the focus elsewhere.
    if (document.activeElement !== focused && document.activeElement !== document.body) return
    focused.blur()
    places.some(place => {
      if (place.tabIndex < 0) place.tabIndex = -1
      place.focus({ preventScroll: true })
      return place === document.activeElement
    })
  })
}
