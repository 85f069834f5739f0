import { toastController, type ToastOptions } from '@ionic/core/components'
import { inBackground } from '@/core/inBackground'
import { Queue } from '@/core/Queue'
import { wait } from '@/core/wait'
import type { IconName } from '../pictures/pictures'
import { dialogStack } from './dialogStack'

type Kind = 'success' | 'alert' | 'info' | 'warning'

const SHORT = 2000
const LONG = 5000

/** Messages on screen or in the queue, so that none is shown twice. */
const told = new Set<string>()
const turns = new Queue()
let shown: HTMLIonToastElement | undefined

/** Short messages above the page, one after the other. */
export const ToastUtils = {
  showToastSuccess: (text: string, { icon = 'toast-success' as IconName } = {}) =>
    show('success', text, icon, SHORT),
  showToastAlert: (text: string, { short = true } = {}) =>
    show('alert', text, 'toast-alert', short ? SHORT : LONG),
  showToastInfo: (text: string, { short = true } = {}) =>
    show('info', text, 'toast-info', short ? SHORT : LONG),
  showToastWarning: (text: string) => show('warning', text, 'toast-alert', SHORT),
  /** Hides the current toast at once. */
  cancel: () => void shown?.dismiss(),
}

function show(kind: Kind, message: string, name: IconName, duration: number): void {
  // Some replies have no message.
  if (!message || told.has(message)) return
  told.add(message)
  const cssClass = `toast ${kind}`
  const toast = { message, duration, cssClass }
  const showing = turns.add(() => showUntilGone(toast, name))
  inBackground(
    'ToastUtils.show',
    showing.finally(() => told.delete(message)),
  )
}

/**
 * Toasts appear above the tab bar or a page's buttons. In a chat and while a sheet is open, they appear at
 * the top, since they would cover the newest messages or the sheet's rows.
 */
function freePlace(): Pick<ToastOptions, 'position' | 'positionAnchor'> {
  const lowest = document.elementsFromPoint(innerWidth / 2, innerHeight - 4)
  const bar = lowest.find((element) => element.matches('ion-footer, [data-below-toasts]'))
  const hasSheet = dialogStack.dialogs.some(({ form, isOpen }) => form === 'sheet' && isOpen)
  const isChat = lowest.some((element) => element.matches('[data-toasts-on-top]'))
  if (isChat || (hasSheet && !bar?.closest('ion-modal'))) return { position: 'top' }
  return { position: 'bottom', positionAnchor: bar as HTMLElement | undefined }
}

/** Pages ignore touches while they slide, so `elementsFromPoint` wouldn't find them. */
async function whenPagesRest(): Promise<void> {
  while (document.querySelector('ion-nav > [style*="pointer-events: none"]')) await wait(50)
}

async function showUntilGone(toast: ToastOptions, name: IconName): Promise<void> {
  // Loaded late, since the first page rarely shows a toast.
  const [{ defineCustomElement }, { iconOf }] = await Promise.all([
    import('@ionic/core/components/ion-toast.js'),
    import('../pictures/pictures'),
  ])
  defineCustomElement()
  // The caller may open a sheet right after the message.
  await wait(0)
  await whenPagesRest()
  shown = await toastController.create({ ...toast, ...freePlace(), icon: iconOf(name) })
  const hasGone = shown.onDidDismiss()
  await shown.present()
  await hasGone
  shown = undefined
}
