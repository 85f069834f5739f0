import { followLifecycle } from '@/platform/device/lifecycle'

/**
 * Loads a video from the web or the phone into a player. Returns a function that frees both. Pauses in
 * the background, and when another page covers it, since a camera there would record its sound.
 */
export function playFrom(player: HTMLVideoElement, source: string | Blob): () => void {
  const address = source instanceof Blob ? URL.createObjectURL(source) : source
  const page = player.closest('.ion-page')
  const rest = () => player.pause()
  page?.addEventListener('ionViewWillLeave', rest)
  const stopFollowing = followLifecycle((state) => state === 'hidden' && rest())
  player.src = address
  return () => {
    page?.removeEventListener('ionViewWillLeave', rest)
    stopFollowing()
    player.removeAttribute('src')
    // Until this call, the browser keeps the video in memory.
    player.load()
    if (source instanceof Blob) URL.revokeObjectURL(address)
  }
}
