/** The part of a video to send. Times in seconds. */
export interface FilmPart {
  film: File
  start: number
  end: number
}

/** Lets a cut be cancelled, and reports its progress, up to 1. */
export interface Cutting {
  signal: AbortSignal
  tellProgress: (share: number) => void
}

/** The largest video that fits into a chat: 60 MiB. */
export const LARGEST_FILM = 62_914_560
export const LARGEST_FILM_IN_WORDS = '60MB'

export const SOUND_RATE = 128_000

/** The highest video bit rate with which this part, with its sound, stays below `LARGEST_FILM`. */
export function mostPictureRate({ start, end }: FilmPart, soundRate = SOUND_RATE): number {
  // Leaves 8 % for the index and for encoders that exceed their rate.
  return (0.92 * 8 * LARGEST_FILM) / (end - start) - soundRate
}

/** Bits per pixel and second. Below this, encoders exceed the rate that they are given. */
const FEWEST_BITS = 0.7

/** The video's width, or less if `rate` is too low for its size. */
export function widthFor(rate: number, { width, height }: { width: number; height: number }) {
  const scale = Math.sqrt(rate / (FEWEST_BITS * width * height))
  return Math.round(width * Math.min(1, scale))
}
