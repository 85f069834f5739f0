import { useEffect, useState, type KeyboardEvent, type PointerEvent } from 'react'
import { isRtl } from '@/ui/page/isRtl'
import { prepareRecorder, VoiceNote } from './VoiceNote'

/** A button that records as long as it is held; `longest` is in seconds. */
export function useVoiceNote(onSend: (recording: File) => unknown, longest?: number) {
  const [voice] = useState(() => new VoiceNote(longest))
  useEffect(() => sendTo(onSend, voice), [voice, onSend])
  useEffect(() => {
    const timer = setTimeout(prepareRecorder, 1000)
    return () => {
      clearTimeout(timer)
      void voice.discard()
    }
  }, [voice])
  return { voice, button: holding(voice) }
}

function sendTo(onSend: VoiceNote['onSend'], voice: VoiceNote): void {
  voice.onSend = onSend
}

/** A finger holds the button and slides; on a keyboard the space bar is held. */
function holding(voice: VoiceNote) {
  const release = () => void voice.release()
  return {
    onPointerDown: (event: PointerEvent<HTMLElement>) => {
      event.currentTarget.setPointerCapture(event.pointerId)
      void voice.press()
    },
    onPointerMove: (event: PointerEvent<HTMLElement>) => {
      voice.slide(isRtl(event.currentTarget) ? innerWidth - event.clientX : event.clientX)
    },
    onPointerUp: release,
    onPointerCancel: () => void voice.discard(),
    onContextMenu: (event: { preventDefault(): void }) => event.preventDefault(),
    onKeyDown: (event: KeyboardEvent) => {
      if (event.key === ' ' && !event.repeat) void voice.press()
    },
    onKeyUp: (event: KeyboardEvent) => {
      if (event.key === ' ') release()
    },
  }
}
