import type { FileDetails } from './FileStorage'

/** A large file on its way: it comes in pieces, and after a break from where it stopped. */
export class Upload {
  size = 0
  isFinal = false
  private pieces: Buffer[] = []

  constructor(readonly details: FileDetails) {}

  /** A piece whose answer was lost comes again; what is here already counts once. */
  add(piece: Buffer, offset: number): void {
    if (offset > this.size) throw new Error('A part of the upload is missing')
    const fresh = piece.subarray(this.size - offset)
    this.pieces.push(fresh)
    this.size += fresh.length
  }

  finish(): Buffer {
    const content = Buffer.concat(this.pieces)
    this.pieces = []
    this.isFinal = true
    return content
  }
}
