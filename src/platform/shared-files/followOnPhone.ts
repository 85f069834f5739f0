import { Capacitor } from '@capacitor/core'
import { Filesystem } from '@capacitor/filesystem'
import { CapacitorShareTarget, type SharedFile } from '@capgo/capacitor-share-target'
import { inBackground } from '@/core/inBackground'
import { readAll, type FollowSharedFiles } from './SharedFiles'

/** The phone keeps shared files until there is a listener. */
export const follow: FollowSharedFiles = (tell) => {
  const listening = CapacitorShareTarget.addListener('shareReceived', ({ files }) =>
    inBackground('listenShareMediaFiles()', receive(files).then(tell)),
  )
  return () =>
    inBackground(
      'listenShareMediaFiles()',
      listening.then((one) => one.remove()),
    )
}

async function receive(files: readonly SharedFile[]) {
  const uris = files.map(({ uri }) => uri)
  const shared = await readAll(
    files.map(({ uri, name, mimeType }, at) => {
      // If two files have the same name, the second has overwritten the first.
      const isLost = uris.includes(uri, at + 1)
      const address = isCopy(uri) ? inAddress(uri) : uri
      return { name, mimeType, address: isLost ? undefined : Capacitor.convertFileSrc(address) }
    }),
  )
  const copies = new Set(uris.filter(isCopy))
  await Promise.allSettled(
    [...copies].map((path) => Filesystem.deleteFile({ path: `file://${inAddress(path)}` })),
  )
  return shared
}

/** A path leads to a copy made for this app, any other address to the other app's original. */
const isCopy = (uri: string) => uri.startsWith('/')

/** The name of the copy comes from the other app and may contain characters such as "#". */
const inAddress = (path: string) => path.split('/').map(encodeURIComponent).join('/')
