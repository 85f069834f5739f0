import { action, observable } from 'mobx'

/** In seconds. */
const LONGEST = 600
const SHORTEST = 0.1

export type TrimPart = 'start' | 'end' | 'whole'

/** The part of a video to send, in seconds. At most ten minutes, and at first the beginning. */
export class FilmTrim {
  @observable accessor start = 0
  @observable accessor end: number

  constructor(readonly length: number) {
    this.end = Math.min(length, LONGEST)
  }

  /** Moves an edge, or the whole part, to `time` or as near to it as the limits allow. */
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
