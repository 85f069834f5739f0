import { action, observable } from 'mobx'

/** In seconds. */
const LONGEST = 600
const SHORTEST = 0.1

export type TrimPart = 'start' | 'end' | 'whole'

/** Which part of a film is to be sent, in seconds: at most ten minutes, at first its beginning. */
export class FilmTrim {
  @observable accessor start = 0
  @observable accessor end: number

  constructor(readonly length: number) {
    this.end = Math.min(length, LONGEST)
  }

  /** Brings an edge, or the beginning of the whole part, to a time or as near to it as it may go. */
  @action move(part: TrimPart, time: number): void {
    const { start, end, length } = this
    const shortest = Math.min(SHORTEST, length)
    if (part === 'start') this.start = between(time, end - LONGEST, end - shortest, length)
    else if (part === 'end') this.end = between(time, start + shortest, start + LONGEST, length)
    else {
      const span = end - start
      this.start = between(time, 0, length - span, length)
      this.end = Math.min(length, this.start + span)
    }
  }
}

function between(time: number, least: number, most: number, length: number): number {
  return Math.max(0, least, Math.min(time, most, length))
}
