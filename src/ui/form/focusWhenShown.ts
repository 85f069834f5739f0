/**
 * Gives a field the focus, also when its page still slides in or a sign of work still lies over it.
 * To be a field's `ref`.
 */
export function focusWhenShown(field: HTMLElement | null): () => void {
  const focus = () => field?.focus()
  focus()
  const page = field?.closest('.ion-page')
  page?.addEventListener('ionViewDidEnter', focus, { once: true })
  document.addEventListener('ionLoadingDidDismiss', focus)
  return () => {
    page?.removeEventListener('ionViewDidEnter', focus)
    document.removeEventListener('ionLoadingDidDismiss', focus)
  }
}
