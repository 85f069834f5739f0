type Method = 'write' | 'flush'

/** Only workers have it. */
declare const FileSystemSyncAccessHandle: {
  prototype: Record<Method, (this: unknown, ...given: unknown[]) => unknown>
}

/** Those at the start stand in the worker's address. */
const failures = { write: Number(new URL(location.href).searchParams.get('write')), flush: 0 }
const handle = FileSystemSyncAccessHandle.prototype

for (const method of ['write', 'flush'] as const) {
  const work = handle[method]
  handle[method] = function (...given) {
    if (failures[method]-- > 0) throw new DOMException('No space left', 'QuotaExceededError')
    return work.apply(this, given)
  }
}

/** How many of the next calls fail, in the workers that run now. */
new BroadcastChannel('disk').onmessage = ({ data }: MessageEvent<Partial<typeof failures>>) =>
  Object.assign(failures, data)
