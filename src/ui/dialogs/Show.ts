import { loadingController } from '@ionic/core/components'
import { t } from '@/core/texts/translations'

let currentLoading: Promise<HTMLIonLoadingElement> | undefined

/** The one sign that the app is at work. Only the app itself can take it away. */
export const Show = {
  showLoading(): void {
    currentLoading ??= openLoading()
  },

  /** Closes the sign itself, whatever lies above it. */
  stopLoading(): void {
    const closing = currentLoading
    currentLoading = undefined
    void closing?.then((loading) => loading.dismiss())
  },
}

async function openLoading(): Promise<HTMLIonLoadingElement> {
  // No first page needs it, and the built app has only the elements that somebody asks for.
  const { defineCustomElement } = await import('@ionic/core/components/ion-loading.js')
  defineCustomElement()
  const loading = await loadingController.create({
    cssClass: 'loading',
    spinner: 'lines',
    backdropDismiss: false,
    htmlAttributes: { 'aria-label': t('loading') },
  })
  await loading.present()
  return loading
}
