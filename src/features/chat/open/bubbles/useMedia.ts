import { useEffect, useState } from 'react'
import { reportError } from '@/core/reportError'
import type { ChatMessage } from '@/platform/messages/ChatMessage'
import { copyIn, readCopy } from '../../messages/mediaCopies'
import { mediaOf } from '../../messages/mediaOf'

interface Media {
  /**
   * The phone's own copy of a file that isn't uploaded yet. It stays after that, so that nothing
   * flickers when the uploaded file takes its place.
   */
  copy?: Blob
  /** What can be shown or played now: the copy, or an address on the web. */
  source?: string | Blob
  /** It was never uploaded, and the phone hasn't got it any more. */
  isLost: boolean
}

/** The file that a message shows. */
export function useMedia(message: ChatMessage): Media {
  const waiting = copyIn(message)
  const [copy, setCopy] = useState<Blob>()
  const [lost, setLost] = useState<string>()
  useEffect(() => {
    if (!waiting) return undefined
    let isShown = true
    readCopy(waiting).then(
      (file) => {
        if (!isShown) return
        if (file) setCopy(file)
        else setLost(waiting)
      },
      (error: unknown) => reportError('useMedia', error),
    )
    return () => void (isShown = false)
  }, [waiting])
  const isLost = waiting !== undefined && waiting === lost
  return { copy, source: copy ?? (waiting ? undefined : mediaOf(message).location), isLost }
}
