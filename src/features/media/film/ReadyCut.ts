import { reportError } from '@/core/reportError'
import type { Cutting, FilmPart } from './FilmPart'

/** A part of a film, made ready while somebody still looks at it: cutting it then begins at once. */
export class ReadyCut {
  /** Its first picture, if there is one. */
  readonly cover: Promise<File | undefined>
  private readonly preparing

  constructor(private readonly part: FilmPart) {
    this.cover = takeCover(part)
    this.preparing = import('./cutFilm').then(({ prepareCut }) => prepareCut(part))
    // Whoever cuts hears of a failure.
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
