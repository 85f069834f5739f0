import { Capacitor } from '@capacitor/core'
import { reportError } from '@/core/reportError'
import type { OutsidePage } from './OutsidePage'

/** Gives what takes the page away, also when it is still on its way. */
export function showOutsidePage(page: OutsidePage, place: HTMLElement): () => void {
  const showing = begin(page, place).catch((error: unknown) => {
    reportError('showOutsidePage', error)
    page.onClose()
  })
  return () => void showing.then((close) => close?.())
}

async function begin(page: OutsidePage, place: HTMLElement) {
  const { show } = Capacitor.isNativePlatform()
    ? await import('./showOnPhone')
    : await import('./showInBrowser')
  return show(page, place)
}
