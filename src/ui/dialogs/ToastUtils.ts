import { toastController, type ToastOptions } from '@ionic/core/components'
import { reportError } from '@/core/reportError'
import { iconOf } from '../pictures/pictures'

type Kind = 'success' | 'alert' | 'info' | 'warning'

const SHORT = 2000
const LONG = 5000

let last: Promise<unknown> = Promise.resolve()
let shown: HTMLIonToastElement | undefined

/** Short messages over the page. One waits until the one before it has gone. */
export const ToastUtils = {
  showToastSuccess: (text: string, { icon = iconOf('toast-success') } = {}) =>
    show('success', text, icon, SHORT),
  showToastAlert: (text: string, { short = true } = {}) =>
    show('alert', text, iconOf('toast-alert'), short ? SHORT : LONG),
  showToastInfo: (text: string, { short = true } = {}) =>
    show('info', text, iconOf('toast-info'), short ? SHORT : LONG),
  showToastWarning: (text: string) => show('warning', text, iconOf('toast-alert'), SHORT),
  /** Takes the toast on screen away at once. */
  cancel: () => void shown?.dismiss(),
}

function show(kind: Kind, message: string, icon: string | undefined, duration: number): void {
  const cssClass = `toast ${kind}`
  last = last
    .then(() => showUntilGone({ message, icon, duration, cssClass, position: 'bottom' }))
    .catch((error: unknown) => reportError('ToastUtils.show', error))
}

async function showUntilGone(toast: ToastOptions): Promise<void> {
  shown = await toastController.create(toast)
  const hasGone = shown.onDidDismiss()
  await shown.present()
  await hasGone
  shown = undefined
}
