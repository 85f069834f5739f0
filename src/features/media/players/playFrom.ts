/**
 * Gives a player a film from the web or from the phone. The answer frees both. Below another page it
 * rests: a camera there would record its sound.
 */
export function playFrom(player: HTMLVideoElement, source: string | Blob): () => void {
  const address = source instanceof Blob ? URL.createObjectURL(source) : source
  const page = player.closest('.ion-page')
  const rest = () => player.pause()
  page?.addEventListener('ionViewWillLeave', rest)
  player.src = address
  return () => {
    page?.removeEventListener('ionViewWillLeave', rest)
    player.removeAttribute('src')
    // Only now the browser lets the film go.
    player.load()
    if (source instanceof Blob) URL.revokeObjectURL(address)
  }
}
