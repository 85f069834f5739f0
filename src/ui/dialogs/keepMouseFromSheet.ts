/** Ionic keeps a finger on a wheel from dragging the sheet down with it, but not a mouse. */
export function keepMouseFromSheet(wheel: HTMLElement | null): void {
  wheel?.addEventListener('mousedown', (event) => event.stopPropagation())
}
