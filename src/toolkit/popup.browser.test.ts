/*
 * Checks in a real browser how popups, message boxes, button menus and widget events react to
 * presses, keys, the back button, scrolling and a resized window. Most tests build a popup around
 * one input, set its switches before showing it, act, and then read `showing`, the focus or the
 * popup's box. Open popups sit in one list shared by the module, and later ones count as inside
 * earlier ones, so a test must close what it opens.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { MobileButton } from './button.ts'
import { ask, ConfirmationMessageBox, MessageBoxBase, tell } from './message-box.ts'
import { Popup } from './popup.ts'
import { element, Widget } from './widget.ts'

// This takes out elements only: a popup leaves the shared list and ends its window listeners in
// `hidePopup`.
afterEach(() => document.body.replaceChildren())

const input = () => new Widget(element('input'))

function popup(set: Partial<Popup> = {}): Popup {
  const made = new Popup()
  Object.assign(made, set)
  return made.add(input())
}

/** The browser's history and its scrolling tell a little later. */
const settled = () => new Promise(resolve => setTimeout(resolve, 100))

/**
 * The point 5, 5 matters for a press on a modal dialog itself: it lies outside the centred box, so
 * the popup takes it as a tap on the backdrop.
 */
const press = (kind: string, target: Element = document.body) =>
  target.dispatchEvent(new PointerEvent(kind, { bubbles: true, clientX: 5, clientY: 5 }))

test("a screen's handlers run before the widget's own reaction, each as often as it was registered", () => {
  const heard: string[] = []
  class Field extends Widget<string> {
    constructor() {
      super(element('input'))
      this.react('change', () => {
        heard.push('own')
        this.fire('value', 'x')
      })
    }
  }
  const field = new Field()
  const first = () => heard.push('first')
  field.on('change', first)
  // The same function is registered twice and only this second registration is ended, so the first
  // event is heard as first, first, own, x and the next as first, own, x.
  const end = field.on('change', first)
  field.on('value', value => heard.push(value))
  field.el.dispatchEvent(new Event('change'))
  end()
  field.el.dispatchEvent(new Event('change'))
  expect(heard).toEqual(['first', 'first', 'own', 'x', 'first', 'own', 'x'])
})

test('what happens outside closes a popup, what happens inside or in a popup above does not', async () => {
  // Event kind, switches of the lower popup, and whether it still shows after that event happened
  // outside.
  const cases: [string, Partial<Popup>, boolean][] = [
    ['pointerdown', { autoHide: true }, false],
    ['pointerdown', { autoHide: false }, true],
    ['pointerdown', { autoHide: true, modal: true }, true],
    ['click', { autoHide: true, modal: true }, false],
    ['wheel', {}, false],
    ['scroll', {}, false],
    ['scroll', { closable: false }, true],
    ['wheel', { modal: true }, true],
    ['keydown', { keyHide: true }, false],
    ['keydown', {}, true],
  ]
  for (const [kind, set, stays] of cases) {
    const below = popup(set)
    below.centerPopup()
    const above = popup()
    above.showPopup()
    // A popup listens for scrolling only from the next frame on. The scroll sent at once must go
    // unheard; the frame awaited after it lets the listener start before the real check.
    if (kind === 'scroll') {
      // The end of the one before the tap.
      press(kind, document.body)
      await new Promise(requestAnimationFrame)
    }
    press(kind, above.el)
    press(kind, below.el.querySelector('input') as Element)
    expect(below.showing, `${kind} inside`).toBe(true)
    // Does nothing where the press on the lower popup's input, which is outside the upper one, has
    // closed that already, as a wheel does.
    above.hidePopup()
    press(kind, set.modal ? below.el : document.body)
    expect(below.showing, `${kind} ${JSON.stringify(set)}`).toBe(stays)
    below.hidePopup()
  }
})

test('a modal popup keeps the focus, gives it back, and closes on Escape and on back', async () => {
  const field = input()
  document.body.append(field.el)
  field.el.focus()
  const dialog = popup({ modal: true })
  const hidden = vi.fn()
  dialog.on('hidden', hidden)
  dialog.centerPopup()
  field.el.focus()
  expect(dialog.el.contains(document.activeElement)).toBe(true)
  await userEvent.keyboard('{Escape}')
  // `hidden` is told once although closing the dialog also sends `close`: by then the popup has
  // left the open list, and `hidePopup` returns early.
  expect([dialog.showing, hidden.mock.calls.length, document.activeElement]).toEqual([false, 1, field.el])

  dialog.showPopup()
  await settled()
  history.back()
  await vi.waitFor(() => expect(dialog.showing).toBe(false))
})

test('back leaves neither a dialog that must be answered nor the page below', async () => {
  const dialog = popup({ modal: true, closable: false })
  dialog.showPopup()
  await settled()
  const { entries } = history.state
  // Listening starts before going back, so the event can't be missed. The equal `entries`
  // afterwards show that the step back was made good.
  const travelled = new Promise(resolve => addEventListener('popstate', resolve, { once: true }))
  history.back()
  await travelled
  await settled()
  expect([dialog.showing, history.state.entries]).toEqual([true, entries])
  // `closable` holds back only the user's ways out; a direct call still closes the popup.
  dialog.hidePopup()
})

test('what stands next to a field is inside the window, goes along with the field, and closes when that is gone', async () => {
  const list = element('div')
  list.style.cssText = 'height: 300px; overflow: auto'
  const field = input()
  field.el.style.cssText = 'display: block; margin: 100px 0 900px'
  list.append(field.el)
  document.body.append(list)
  const calendar = popup({ autoHide: true })
  calendar.setPopupHeight('370px')
  await page.viewport(844, 390)
  calendar.showPopupNextTo(field)
  const box = () => calendar.el.getBoundingClientRect()
  // A height of 370 in a window of 390 leaves 390 - 370 = 20 as the lowest possible top, so the
  // popup covers the field rather than leave the window.
  expect(box()).toMatchObject({ top: 20, bottom: 390 })

  await page.viewport(390, 844)
  await vi.waitFor(() => expect(box().top).toBe(field.el.getBoundingClientRect().bottom))
  // Scrolled by 30 or 80 the field is still in the window and the popup moves along; by 600 its
  // bottom is above the window's top, which closes the popup.
  for (const [top, stays] of [
    [30, true],
    [80, true],
    [600, false],
  ] as const) {
    list.scrollTop = top
    await settled()
    expect(calendar.showing, `scrolled by ${top}`).toBe(stays)
    if (stays) expect(box().top).toBe(field.el.getBoundingClientRect().bottom)
  }
})

test('a dialog takes its lists along when it closes, but no message shown from it', () => {
  const dialog = popup({ modal: true })
  dialog.showPopup()
  const list = popup({ autoHide: true })
  const toast = popup()
  const message = popup({ modal: true })
  for (const above of [list, toast, message]) above.showPopup()
  // Without `modal`, list and toast are put inside the open dialog. When it closes, the list goes
  // because of `autoHide`, while the toast moves to the body; the modal message was there from the
  // start.
  expect(dialog.el.contains(list.el)).toBe(true)
  dialog.hidePopup()
  expect([list, toast, message].map(above => above.el.checkVisibility())).toEqual([false, true, true])
  toast.hidePopup()
  message.hidePopup()
})

test('a popup is centred, and a larger one starts at the corner', () => {
  const small = popup()
  small.setPopupWidth('100px')
  small.setPopupHeight('50px')
  small.centerPopup()
  const box = small.el.getBoundingClientRect()
  expect([box.left, box.top]).toEqual([(innerWidth - 100) / 2, (innerHeight - 50) / 2])
  // Growing the popup runs no placing code, since `centerPopup` keeps no place function: the
  // position has to come from the styles alone.
  small.setPopupWidth('3000px')
  small.setPopupHeight('3000px')
  expect(small.el.getBoundingClientRect()).toMatchObject({ left: 0, top: 0 })
  small.hidePopup()
})

test('message boxes tell the button once they are gone; the close image tells nothing', () => {
  const cases: [string, string[]][] = [
    ['Yes', ['yes false']],
    ['No', ['no false']],
    ['', []],
  ]
  for (const [text, expected] of cases) {
    const heard: string[] = []
    const box = new ConfirmationMessageBox()
    // The handler notes `showing` at the moment of the event, so "yes false" means that the box
    // had closed before it told.
    box.on('YesClickEvent', () => heard.push(`yes ${box.showing}`))
    box.on('NoClickEvent', () => heard.push(`no ${box.showing}`))
    box.setMessageBoxText('Delete <b>all</b>?')
    box.showMessageBox()
    expect(box.messageLabel.el.textContent).toBe('Delete <b>all</b>?')
    // Both buttons carry the same id, so the text tells them apart; the empty text stands for the
    // close image.
    const button = text
      ? [...box.el.querySelectorAll<HTMLElement>('#Message-Box')].find(found => found.textContent === text)
      : box.el.querySelector<HTMLElement>('#MessageBox_Close')
    button?.click()
    expect(heard).toEqual(expected)
    expect(box.showing).toBe(false)
  }
  expect(new MessageBoxBase('MESSAGE_ONLY').el.querySelector('button, header')).toBeNull()
})

test('a question is answered with yes, no or nothing', async () => {
  const answers: unknown[] = []
  for (const name of ['Yes', 'No', 'Close']) {
    const answer = ask('Sure?')
    const buttons = [...document.querySelectorAll<HTMLElement>('dialog button')]
    // A button without text is found by its `ariaLabel`.
    buttons.find(button => (button.textContent || button.ariaLabel) === name)?.click()
    answers.push(await answer)
  }
  expect(answers).toEqual([true, false, undefined])
  const told = tell('Done')
  document.querySelector<HTMLElement>('#Message-Box')?.click()
  // Nothing is compared here: if the tap didn't settle the promise, the test would time out.
  await told
})

test("a button's menu opens by its arrow and by a long press, and closes with the choice", async () => {
  const button = new MobileButton('Report')
  document.body.append(button.el)
  // `dispatchEvent` returns false once a handler prevents the default, which needs `cancelable`.
  // So true means that the empty menu leaves the long press to the browser, and false that the
  // button's menu took it.
  const longPress = () => button.el.dispatchEvent(new MouseEvent('contextmenu', { cancelable: true }))
  const { popup } = button.contextMenu
  expect([longPress(), popup.showing]).toEqual([true, false])

  button.contextMenu.addMenuItem('Coverage', () => button.setButtonText('Coverage'))
  button.showMenuIcon()
  expect([longPress(), popup.showing]).toEqual([false, true])
  await userEvent.click(popup.el.querySelector('button') as Element)
  expect([button.getButtonText(), popup.showing]).toEqual(['Coverage', false])
  await userEvent.click(button.el.querySelector('svg') as Element)
  expect([popup.showing, document.activeElement?.textContent]).toEqual([true, 'Coverage'])
  await userEvent.keyboard('{Escape}')
  expect([popup.showing, document.activeElement]).toEqual([false, button.el])
})
