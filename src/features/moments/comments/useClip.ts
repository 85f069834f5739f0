import { useEffect, useRef, useState } from 'react'
import { findIfPresent } from '@/core/registry'
import { playerOf } from '@/features/media/voice/playerOf'
import type { SoundPlayerXController } from '@/features/media/voice/SoundPlayerXController'

/** The clip that was tapped last. */
let last: SoundPlayerXController | undefined

/**
 * The spoken part of a caption or a comment, and the button that plays it. Playback starts from the
 * beginning after another clip was played or the button was out of sight.
 */
export function useClip(address: string) {
  const [player] = useState(() => playerOf())
  const button = useRef<HTMLButtonElement>(null)
  useEffect(() => {
    const end = () => player.close()
    const observer = new IntersectionObserver((entries) => {
      if (!entries.at(-1)!.isIntersecting) end()
    })
    observer.observe(button.current!)
    return () => {
      observer.disconnect()
      end()
    }
  }, [player])

  const toggle = async () => {
    if (last !== player) last?.close()
    last = player
    findIfPresent('Films')?.pause()
    if (player.state === 'stopped') player.updateUrl(address)
    await player.playOrPause()
  }
  return { player, button, toggle }
}
