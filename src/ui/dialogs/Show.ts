import { loadingController } from '@ionic/core/components'
import { reportError } from '@/core/reportError'
import { t } from '@/core/texts/translations'

let works = 0
let sign: Promise<HTMLIonLoadingElement | undefined> | undefined

/** The app's single loading indicator. The user can't dismiss it. */
export const Show = {
  /**
   * Covers the screen while `work` runs, however it ends. Works that overlap share one indicator, which
   * lies below the dialogs that they open.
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

/** If the indicator can't be drawn, the work goes on without it. */
async function open(): Promise<HTMLIonLoadingElement | undefined> {
  try {
    // Loaded late, since the first page doesn't need it. The build contains only the elements that are
    // imported.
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
