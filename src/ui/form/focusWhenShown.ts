/** Use as a field's `ref` to focus it as soon as its page has slid in and nothing covers it. */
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
