const CONTROLS = 'input, textarea, select, button, a, label, [contenteditable]'

/** Closes the keyboard when the user taps outside the focused field. */
export function closeKeyboardOnTapOutside(): void {
  document.addEventListener('click', ({ target }) => {
    const field = document.activeElement
    if (!(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement)) return
    if (target instanceof Element && !target.closest(CONTROLS)) field.blur()
  })
}
