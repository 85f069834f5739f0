import type { FileDetails } from './FileStorage'

/**
 * A large file that is uploaded in chunks. After an interruption, the client continues where it
 * stopped.
 */
export class Upload {
  size = 0
  isFinal = false
  private pieces: Buffer[] = []

  constructor(readonly details: FileDetails) {}

  /** A client that got no response sends its chunk again. Bytes that are already here are skipped. */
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
