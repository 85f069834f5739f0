import { useEffect, useState } from 'react'
import { reportError } from '@/core/reportError'
import type { ChatMessage } from '@/platform/messages/ChatMessage'
import { copyIn, readCopy } from '../../messages/mediaCopies'
import { mediaOf } from '../../messages/mediaOf'

interface Media {
  /**
   * The phone's copy of a file that isn't uploaded yet. It stays afterwards, so that nothing flickers when
   * the uploaded file replaces it.
   */
  copy?: Blob
  /** The copy, or the file's address on the web. */
  source?: string | Blob
  /** The file was never uploaded and is no longer on the phone. */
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
