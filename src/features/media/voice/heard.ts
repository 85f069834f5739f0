import type { SoundPlayerXController } from './SoundPlayerXController'

/** The player that was started last. Only one plays at a time. */
export const heard: { player?: SoundPlayerXController } = {}

/**
 * Call this before another sound or a recording starts. The user can resume the voice message later.
 */
export function pauseVoices(): void {
  heard.player?.pause()
}

/** Stops playback, even if its player has been unmounted. */
export function endVoices(): void {
  heard.player?.close()
}
