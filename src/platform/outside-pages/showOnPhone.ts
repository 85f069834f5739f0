import { InAppBrowser, ToolBarType } from '@capgo/inappbrowser'
import type { ShowOutsidePage } from './OutsidePage'

/** A browser of the phone's own above the app. */
export const show: ShowOutsidePage = async (page) => {
  let isOpen = true
  await Promise.all([
    InAppBrowser.addListener('urlChangeEvent', ({ url }) => {
      if (url.startsWith(page.returnsTo)) page.onReturn(url)
    }),
    InAppBrowser.addListener('browserPageLoaded', () => page.onProgress(1)),
    InAppBrowser.addListener('closeEvent', () => {
      isOpen = false
      page.onClose()
    }),
  ])
  const [start, end] = [page.address, page.returnsTo].map((address) => new URL(address).hostname)
  await InAppBrowser.openWebView({
    url: page.address,
    title: page.title,
    toolbarType: ToolBarType.COMPACT,
    // Nobody has to see the page that only leads back. Hosts are refused as a whole, so not the shop's.
    blockedHosts: start === end ? [] : [end!],
    // It hands every address of another kind to other apps, or none: any page could start any app.
    preventDeeplink: true,
  })
  return async () => {
    // Closing it is told like a tap on its cross.
    await InAppBrowser.removeAllListeners()
    if (isOpen) await InAppBrowser.close()
  }
}
