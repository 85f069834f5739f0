/** Only workers have it. */
declare const FileSystemSyncAccessHandle: {
  prototype: { write: (this: unknown, ...given: unknown[]) => number }
}

const handle = FileSystemSyncAccessHandle.prototype
const { write } = handle
let failures = 0

handle.write = function (...given) {
  if (failures-- > 0) throw new DOMException('No space left', 'QuotaExceededError')
  return write.apply(this, given)
}

/** So many of the next writes fail. */
new BroadcastChannel('disk').onmessage = ({ data }: MessageEvent<number>) => (failures = data)
