const OVERLAYS = 'ion-modal, ion-popover, ion-action-sheet, ion-alert, ion-loading'

type Overlay = HTMLElement & {
  overlayIndex: number
  backdropDismiss: boolean
  /** Only modals distinguish the back button from a tap outside. */
  canDismiss?: boolean
  dismiss(data: unknown, role: string): Promise<boolean>
}

/** True if a dialog or menu is open. It handles the press, even if that doesn't close it. */
export function pressBackOnOverlay(): boolean {
  const top = [...document.querySelectorAll<Overlay>(OVERLAYS)]
    .filter((overlay) => !overlay.classList.contains('overlay-hidden'))
    .toSorted((a, b) => a.overlayIndex - b.overlayIndex)
    .at(-1)
  if (top?.canDismiss ?? top?.backdropDismiss) void top?.dismiss(undefined, 'backdrop')
  return top !== undefined
}
