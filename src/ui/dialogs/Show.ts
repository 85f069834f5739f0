import { loadingController } from '@ionic/core/components'
import { reportError } from '@/core/reportError'
import { t } from '@/core/texts/translations'

let works = 0
let sign: Promise<HTMLIonLoadingElement | undefined> | undefined

/** The one sign that the app is at work. Only the app itself can take it away. */
export const Show = {
  /**
   * Covers the screen for as long as `work` takes, however it ends. Several works at once share one
   * sign, which lies under the dialogs that they open.
   */
  async during<R>(work: () => R | Promise<R>): Promise<R> {
    works++
    sign ??= open()
    try {
      return await work()
    } finally {
      if (--works === 0) close()
    }
  },
}

/** The work goes on without its sign when that can't be drawn. */
async function open(): Promise<HTMLIonLoadingElement | undefined> {
  try {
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
  } catch (error) {
    reportError('Show.during', error)
    return undefined
  }
}

function close(): void {
  void sign?.then((loading) => loading?.dismiss())
  sign = undefined
}
