const CONTROLS = 'input, textarea, select, button, a, label, [contenteditable]'

/** A tap beside the field that is being filled in closes the keyboard. */
export function closeKeyboardOnTapOutside(): void {
  document.addEventListener('click', ({ target }) => {
    const field = document.activeElement
    if (!(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement)) return
    if (target instanceof Element && !target.closest(CONTROLS)) field.blur()
  })
}
