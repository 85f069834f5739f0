import { Capacitor } from '@capacitor/core'

/** So long a host may take to answer at all. */
const PATIENCE = 30_000

/**
 * Puts a picture or film into the phone's gallery; the answer is its path there. A browser downloads
 * it instead. Fails when there is no room or the user doesn't allow it.
 */
export async function saveToGallery(file: File): Promise<string | undefined> {
  if (Capacitor.isNativePlatform()) return (await import('./saveOnPhone')).saveOnPhone(file)
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = file.name
  link.click()
  // The browser has begun to read it by then.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
  return undefined
}

/** The same for a file that no script may read: the phone fetches it itself, as no browser can. */
export async function saveFromWeb(
  address: string,
  file: Pick<File, 'name' | 'type'>,
): Promise<string | undefined> {
  if (!Capacitor.isNativePlatform()) throw new Error(`${address} can't be read.`)
  // Fails for a host that the app may not ask: the phone would ask any.
  const signal = AbortSignal.timeout(PATIENCE)
  await fetch(address, { method: 'HEAD', mode: 'no-cors', signal })
  return (await import('./saveOnPhone')).saveFrom(address, file)
}
