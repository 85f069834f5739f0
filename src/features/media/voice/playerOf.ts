import { heard } from './heard'
import { SoundPlayerXController } from './SoundPlayerXController'

/**
 * Returns the player with this name if it is still playing from an earlier visit, otherwise a new one.
 */
export function playerOf(name?: string): SoundPlayerXController {
  const { player } = heard
  return name && player?.name === name ? player : new SoundPlayerXController(name)
}
