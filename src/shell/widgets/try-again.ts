import { MobileButton } from '../../toolkit/button.ts'

/** Stands in place of what could not be loaded. */
export function tryAgain(load: () => void): MobileButton {
  const button = new MobileButton('Try again')
  button.el.classList.add('try-again')
  button.on('click', load)
  return button
}
