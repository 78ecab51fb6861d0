/** How far a finger travels before it is a swipe. */
const swipeLength = 50

/**
 * Tells 1 for a swipe from right to left and -1 for the way back, also when the browser scrolls with the finger.
 * The answer forgets a swipe that has begun.
 */
export function hearSwipes(target: EventTarget, swiped: (step: 1 | -1) => void): () => void {
  let from: Touch | undefined
  const forget = (): void => {
    from = undefined
  }
  target.addEventListener('touchstart', event => {
    const { touches } = event as TouchEvent
    from = touches.length === 1 ? touches[0] : undefined
  })
  target.addEventListener('touchend', event => {
    const to = (event as TouchEvent).changedTouches[0]
    if (!from || !to) return
    const x = to.clientX - from.clientX
    const y = to.clientY - from.clientY
    forget()
    if (Math.abs(x) > Math.max(swipeLength, Math.abs(y))) swiped(x < 0 ? 1 : -1)
  })
  return forget
}
