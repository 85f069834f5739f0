import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { closeKeyboardOnTapOutside } from './closeKeyboardOnTapOutside'

test.each([
  ['beside the field closes the keyboard', 'Beside', false],
  ['on a button, as on "send", leaves it open', 'Send', true],
])('a tap %s', async (_, target, isOpen) => {
  closeKeyboardOnTapOutside()
  const screen = await render(
    <div role="main">
      <input aria-label="Message" />
      <p>Beside</p>
      <button>Send</button>
    </div>,
  )
  const field = screen.getByRole('textbox').element() as HTMLInputElement
  field.focus()
  // A real tap would also move the focus and hide a fault.
  ;(screen.getByText(target).element() as HTMLElement).click()
  expect(document.activeElement === field).toBe(isOpen)
})
