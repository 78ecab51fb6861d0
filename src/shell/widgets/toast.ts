import './toast.css'
import { element } from '../../toolkit/widget.ts'

let toast: HTMLElement | undefined
let ending = 0

/** Tells something in passing, without an answer and without blocking. A new text takes the place of the last one. */
export function showToast(text: string, milliseconds: number): void {
  // Who taps has read it.
  if (!toast) document.addEventListener('click', hideToast, true)
  toast ??= element('div', 'toast')
  toast.role = 'status'
  clearTimeout(ending)
  // Shown anew, it lies above dialogs that have opened since.
  toast.remove()
  document.body.append(toast)
  if ('showPopover' in toast) {
    toast.popover = 'manual'
    toast.showPopover()
  } else [...document.querySelectorAll('dialog:modal')].at(-1)?.append(toast)
  toast.textContent = text
  ending = window.setTimeout(hideToast, milliseconds)
}

const hideToast = (): void => toast?.remove()
