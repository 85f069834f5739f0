import { toastController, type ToastOptions } from '@ionic/core/components'
import { inBackground } from '@/core/inBackground'
import { Turns } from '@/core/Turns'
import { wait } from '@/core/wait'
import type { IconName } from '../pictures/pictures'

type Kind = 'success' | 'alert' | 'info' | 'warning'

const SHORT = 2000
const LONG = 5000

/** What is on screen or waits for its turn; nobody needs to be told twice. */
const told = new Set<string>()
const turns = new Turns()
let shown: HTMLIonToastElement | undefined

/** Short messages over the page. One waits until the one before it has gone. */
export const ToastUtils = {
  showToastSuccess: (text: string, { icon = 'toast-success' as IconName } = {}) =>
    show('success', text, icon, SHORT),
  showToastAlert: (text: string, { short = true } = {}) =>
    show('alert', text, 'toast-alert', short ? SHORT : LONG),
  showToastInfo: (text: string, { short = true } = {}) =>
    show('info', text, 'toast-info', short ? SHORT : LONG),
  showToastWarning: (text: string) => show('warning', text, 'toast-alert', SHORT),
  /** Takes the toast on screen away at once. */
  cancel: () => void shown?.dismiss(),
}

function show(kind: Kind, message: string, name: IconName, duration: number): void {
  // The server has no word for everything.
  if (!message || told.has(message)) return
  told.add(message)
  const cssClass = `toast ${kind}`
  const toast = { message, duration, cssClass, position: 'bottom' } as const
  const showing = turns.take(() => showUntilGone(toast, name))
  inBackground(
    'ToastUtils.show',
    showing.finally(() => told.delete(message)),
  )
}

/** The tabs, the line in which somebody writes, or a page's buttons: a toast stands above them. */
function barAtTheBottom(): HTMLElement | undefined {
  const lowest = document.elementsFromPoint(innerWidth / 2, innerHeight - 4)
  return lowest.find((element) => element.matches('ion-footer, [data-below-toasts]')) as
    | HTMLElement
    | undefined
}

/** Pages take no touches while they slide, and so couldn't be found at the bottom. */
async function whenPagesRest(): Promise<void> {
  while (document.querySelector('ion-nav > [style*="pointer-events: none"]')) await wait(50)
}

async function showUntilGone(toast: ToastOptions, name: IconName): Promise<void> {
  // The first page hardly ever shows a toast, so neither its element nor the icons load with it.
  const [{ defineCustomElement }, { iconOf }] = await Promise.all([
    import('@ionic/core/components/ion-toast.js'),
    import('../pictures/pictures'),
  ])
  defineCustomElement()
  await whenPagesRest()
  const positionAnchor = barAtTheBottom()
  shown = await toastController.create({ ...toast, icon: iconOf(name), positionAnchor })
  const hasGone = shown.onDidDismiss()
  await shown.present()
  await hasGone
  shown = undefined
}
