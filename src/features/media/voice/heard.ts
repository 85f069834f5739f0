import type { SoundPlayerXController } from './SoundPlayerXController'

/** One voice at a time, wherever it is heard. */
export const heard: { player?: SoundPlayerXController } = {}

/** Something else is to be heard now; whoever listened can go on later. */
export function pauseVoices(): void {
  heard.player?.pause()
}

/** Ends what goes on without being seen. */
export function endVoices(): void {
  heard.player?.close()
}
