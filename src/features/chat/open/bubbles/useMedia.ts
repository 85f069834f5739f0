import { useEffect, useState } from 'react'
import { reportError } from '@/core/reportError'
import type { ChatMessage } from '@/platform/messages/ChatMessage'
import { copyIn, readCopy } from '../../messages/mediaCopies'

/**
 * The phone's own copy of a file that isn't uploaded yet. It stays after that, so that nothing
 * flickers when the uploaded file takes its place.
 */
export function useMediaCopy(message: ChatMessage): Blob | undefined {
  const location = copyIn(message)
  const [copy, setCopy] = useState<Blob>()
  useEffect(() => {
    if (!location) return undefined
    let isShown = true
    readCopy(location).then(
      (file) => isShown && file && setCopy(file),
      (error: unknown) => reportError('useMediaCopy', error),
    )
    return () => void (isShown = false)
  }, [location])
  return copy
}
