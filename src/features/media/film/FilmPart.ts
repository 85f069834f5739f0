/** The part of a film that others get to see, in seconds. */
export interface FilmPart {
  film: File
  start: number
  end: number
}

/** Whoever cuts a film hears whether it is still wanted, and tells how far it is, up to 1. */
export interface Cutting {
  signal: AbortSignal
  tellProgress: (share: number) => void
}

/** More than 60 MiB goes into no chat. */
export const LARGEST_FILM = 62_914_560
export const LARGEST_FILM_IN_WORDS = '60MB'

export const SOUND_RATE = 128_000

/** How many bits a second the pictures may have, so that they and the sound fit into a chat. */
export function mostPictureRate({ start, end }: FilmPart, soundRate = SOUND_RATE): number {
  // A little is left for the index and for what encoders add.
  return (0.92 * 8 * LARGEST_FILM) / (end - start) - soundRate
}

/** With fewer bits a second for each pixel, encoders take more than they are given. */
const FEWEST_BITS = 0.7

/** How wide the pictures are at most for a rate that is too low for their size. */
export function widthFor(rate: number, { width, height }: { width: number; height: number }) {
  const scale = Math.sqrt(rate / (FEWEST_BITS * width * height))
  return Math.round(width * Math.min(1, scale))
}
