import {
  getDownloadURL,
  uploadBytesResumable,
  type StorageReference,
  type UploadTask,
} from 'firebase/storage'
import { BreaksTooOften, isBreaksTooOften } from './BreaksTooOften'

/** ms without progress after which the connection counts as broken. Slow ones need as long for a part. */
const LONGEST_REST = 60_000
/** Tries in a row that leave the storage with no more than before. Each may cost the user's data plan. */
const MOST_TRIES = 5
/** ms that each of them adds to the pause before the next one. */
const PAUSE = 2000

/**
 * One file on its way to the storage, over a connection that may break again and again. By itself, the
 * official client would then send the same part again from its beginning, which may be 16 MB. After a pause
 * it asks the storage what has arrived.
 */
export class FileUpload {
  /** Whether nothing is left to continue. */
  isOver = false
  private readonly task: UploadTask
  private rest?: ReturnType<typeof setTimeout>
  private sent = 0
  /** Bytes that the storage had after the last break. */
  private arrived = 0
  private isAsking = false
  private tries = 0
  private giveUp?: (error: Error) => void

  constructor(
    private readonly place: StorageReference,
    file: Blob,
    /** ms without progress after which the upload ends instead of continuing. */
    private readonly patience?: number,
  ) {
    this.task = uploadBytesResumable(place, file, { contentType: file.type })
    this.task.on('state_changed', ({ bytesTransferred }) => this.follow(bytesTransferred))
  }

  /** Resolves to the file's address. Call it again to continue after a failure, unless it `isOver`. */
  async finish(): Promise<string> {
    const givingUp = new Promise<never>((_, reject) => (this.giveUp = reject))
    this.tries = 0
    this.isAsking = this.task.resume()
    this.startRest()
    try {
      await Promise.race([this.task, givingUp])
    } catch (error) {
      this.isOver = !isBreaksTooOften(error)
      throw error
    } finally {
      clearTimeout(this.rest)
    }
    const address = await getDownloadURL(this.place)
    this.isOver = true
    return address
  }

  /** Continues from what the storage has. Call it when the connection has broken or is back. */
  goOn(): void {
    // Without effect on an upload that was given up, has ended, or is about to go on.
    if (!this.task.pause()) return
    this.isAsking = true
    setTimeout(() => this.task.resume(), this.tries * PAUSE)
    this.startRest()
  }

  stop(): void {
    // The client doesn't cancel a paused task.
    this.task.resume()
    this.task.cancel()
  }

  private follow(bytes: number): void {
    // Only the task's state has changed.
    if (bytes === this.sent) return
    this.sent = bytes
    this.startRest()
    if (this.isAsking) this.countTries(bytes)
  }

  /** The first number after a pause is what the storage has. */
  private countTries(bytes: number): void {
    this.isAsking = false
    this.tries = bytes > this.arrived ? 0 : this.tries + 1
    this.arrived = bytes
    if (this.tries < MOST_TRIES) return
    this.task.pause()
    this.giveUp?.(new BreaksTooOften())
  }

  private startRest(): void {
    clearTimeout(this.rest)
    const end = () => (this.patience ? this.stop() : this.goOn())
    this.rest = setTimeout(end, this.patience ?? LONGEST_REST)
  }
}
