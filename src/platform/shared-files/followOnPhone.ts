import { Capacitor } from '@capacitor/core'
import { Filesystem } from '@capacitor/filesystem'
import { CapacitorShareTarget, type SharedFile } from '@capgo/capacitor-share-target'
import { inBackground } from '@/core/inBackground'
import { readAll, type FollowSharedFiles } from './SharedFiles'

/** The phone keeps a share until somebody listens. */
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
      // Of two files with one name, the second has taken the first one's place.
      const isLost = uris.includes(uri, at + 1)
      return { name, mimeType, address: isLost ? undefined : Capacitor.convertFileSrc(uri) }
    }),
  )
  // A path leads to the copy that was made for this app, any other address to what is shared itself.
  const copies = new Set(uris.filter((uri) => uri.startsWith('/')))
  await Promise.allSettled(
    [...copies].map((path) => Filesystem.deleteFile({ path: `file://${path}` })),
  )
  return shared
}
