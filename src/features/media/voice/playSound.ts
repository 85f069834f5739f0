import { SoundPlayerXController } from './SoundPlayerXController'

/** Lets a sound be heard, and silences any voice; the returned function ends it. */
export function playSound(address: string): () => void {
  const player = new SoundPlayerXController()
  player.updateUrl(address)
  void player.playOrPause()
  return () => player.close()
}
