import { useEffect, useState, type KeyboardEvent, type PointerEvent } from 'react'
import { isRtl } from '@/ui/page/isRtl'
import { prepareRecorder } from './HeldVoice'
import { VoiceNote } from './VoiceNote'

/** For a button that records while it is held. `longest` is in seconds. */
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

/** Receives the gestures. `distance` is in px from the side of the screen where text begins. */
interface Listener {
  press: (distance: number) => unknown
  slide: (distance: number) => unknown
  release: () => unknown
  discard: () => unknown
}

/** Props for a button that is held and slid. On a keyboard, the space bar is held. */
export function holding(voice: Listener) {
  const distanceOf = ({ currentTarget, clientX }: PointerEvent<HTMLElement>) =>
    isRtl(currentTarget) ? innerWidth - clientX : clientX
  const release = () => void voice.release()
  return {
    'data-hold': '',
    onPointerDown: (event: PointerEvent<HTMLElement>) => {
      event.currentTarget.setPointerCapture(event.pointerId)
      void voice.press(distanceOf(event))
    },
    onPointerMove: (event: PointerEvent<HTMLElement>) => void voice.slide(distanceOf(event)),
    onPointerUp: release,
    onPointerCancel: () => void voice.discard(),
    onContextMenu: (event: { preventDefault(): void }) => event.preventDefault(),
    onKeyDown: (event: KeyboardEvent) => {
      if (event.key === ' ' && !event.repeat) void voice.press(0)
    },
    onKeyUp: (event: KeyboardEvent) => {
      if (event.key === ' ') release()
    },
  }
}
