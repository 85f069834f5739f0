import { SoundPlayerXController } from './SoundPlayerXController'

/** Plays a sound, and pauses any voice message. Returns a function that stops it. */
export function playSound(address: string): () => void {
  const player = new SoundPlayerXController()
  player.updateUrl(address)
  void player.playOrPause()
  return () => player.close()
}
