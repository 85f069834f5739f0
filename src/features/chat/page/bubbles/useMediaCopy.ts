import { useEffect, useState } from 'react'
import { isCopy, readCopy } from '../../mediaCopies'

/**
 * The phone's own copy of a file that isn't uploaded yet. It stays after that, so that nothing
 * flickers when the uploaded file takes its place.
 */
export function useMediaCopy(location: string): Blob | undefined {
  const [copy, setCopy] = useState<Blob>()
  useEffect(() => {
    if (!isCopy(location)) return undefined
    let isShown = true
    readCopy(location).then(
      (file) => isShown && file && setCopy(file),
      () => {},
    )
    return () => void (isShown = false)
  }, [location])
  return copy
}
