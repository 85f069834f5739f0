const FIELDS = 'input:not([disabled]), textarea:not([disabled])'

/** Focuses the next field, or closes the keyboard after the last one. */
export function focusNextField(field: HTMLElement): void {
  const form = field.closest('form, ion-modal, ion-content') ?? document
  const fields = [...form.querySelectorAll<HTMLElement>(FIELDS)]
  const next = fields[fields.indexOf(field) + 1]
  if (next) next.focus()
  else field.blur()
}
