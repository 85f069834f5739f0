import { Capacitor } from '@capacitor/core'
import { reportError } from '@/core/reportError'
import type { OutsidePage } from './OutsidePage'

/** Returns the function that closes the page, even while it is still opening. */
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
