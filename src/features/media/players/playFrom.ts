/** Gives a player a film from the web or from the phone. The answer frees both. */
export function playFrom(player: HTMLVideoElement, source: string | Blob): () => void {
  const address = source instanceof Blob ? URL.createObjectURL(source) : source
  player.src = address
  return () => {
    player.removeAttribute('src')
    // Only now the browser lets the film go.
    player.load()
    if (source instanceof Blob) URL.revokeObjectURL(address)
  }
}
