import { reportError } from '@/core/reportError'
import type { Cutting, FilmPart } from './FilmPart'

/** Prepares a cut while the user is still choosing, so that cutting starts at once. */
export class ReadyCut {
  /** The first frame of the part, if it can be read. */
  readonly cover: Promise<File | undefined>
  private readonly preparing

  constructor(private readonly part: FilmPart) {
    this.cover = takeCover(part)
    this.preparing = import('./cutFilm').then(({ prepareCut }) => prepareCut(part))
    // Avoids an unhandled rejection. `cut` reports the failure.
    this.preparing.catch(() => {})
  }

  isOf({ start, end }: Pick<FilmPart, 'start' | 'end'>): boolean {
    return this.part.start === start && this.part.end === end
  }

  async cut(cutting: Cutting): Promise<File> {
    return (await this.preparing)(cutting)
  }
}

async function takeCover({ film, start }: FilmPart): Promise<File | undefined> {
  try {
    const { coverOf } = await import('./coverOf')
    return await coverOf(film, start)
  } catch (error) {
    reportError('coverOf', error)
    return undefined
  }
}
