import { Capacitor } from '@capacitor/core'

/** ms that a server may take to respond. */
const PATIENCE = 30_000

/**
 * Saves a picture or video in the phone's gallery and resolves to its path there. A browser downloads
 * it instead. Rejects if there is no room, or if the user doesn't allow it.
 */
export async function saveToGallery(file: File): Promise<string | undefined> {
  if (Capacitor.isNativePlatform()) return (await import('./saveOnPhone')).saveOnPhone(file)
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = file.name
  link.click()
  // By then the browser has started the download.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
  return undefined
}

/**
 * For a file that its server doesn't let scripts read: the phone downloads it itself, which no browser
 * can do.
 */
export async function saveFromWeb(
  address: string,
  file: Pick<File, 'name' | 'type'>,
): Promise<string | undefined> {
  if (!Capacitor.isNativePlatform()) throw new Error(`${address} can't be read.`)
  // Rejects for a server that the content policy doesn't allow. The phone's own download isn't checked.
  const signal = AbortSignal.timeout(PATIENCE)
  await fetch(address, { method: 'HEAD', mode: 'no-cors', signal })
  return (await import('./saveOnPhone')).saveFrom(address, file)
}
