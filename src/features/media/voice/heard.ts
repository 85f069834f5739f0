import type { SoundPlayerXController } from './SoundPlayerXController'

/** One voice at a time, wherever it is heard. */
export const heard: { player?: SoundPlayerXController } = {}

/** Ends what goes on without being seen. */
export function endVoices(): void {
  heard.player?.close()
}
