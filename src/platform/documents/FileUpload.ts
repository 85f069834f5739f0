import {
  getDownloadURL,
  uploadBytesResumable,
  type StorageReference,
  type UploadTask,
} from 'firebase/storage'
import { UnstableConnection, isUnstableConnection } from './UnstableConnection'

/** ms without progress after which the connection counts as broken. Slow ones take almost as long for one part. */
const STANDSTILL = 60_000
/** Breaks in a row without progress. More retries would only use up the user's data plan. */
const MOST_BREAKS = 5
/** ms that each such break adds to the pause before the next try. */
const PAUSE = 2000

/**
 * Uploads one file over a connection that may break again and again. By itself, the official client
 * then sends the whole part again, up to 16 MB. If its task is paused and resumed, it first asks the
 * storage what has arrived.
 */
export class FileUpload {
  /** Whether nothing is left to continue. */
  isOver = false
  private readonly task: UploadTask
  private timer?: ReturnType<typeof setTimeout>
  private sent = 0
  /** Bytes that the storage had after the last break. */
  private arrived = 0
  private isAsking = false
  /** Breaks since the storage got more. */
  private breaks = 0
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
    this.breaks = 0
    this.isAsking = this.task.resume()
    this.expectProgress()
    try {
      await Promise.race([this.task, givingUp])
    } catch (error) {
      this.isOver = !isUnstableConnection(error)
      throw error
    } finally {
      clearTimeout(this.timer)
    }
    const address = await getDownloadURL(this.place)
    this.isOver = true
    return address
  }

  /** Call it when the connection has broken while a part was being sent. */
  breakOff(): void {
    // Without effect on an upload that was given up, has ended, or is about to go on.
    if (!this.task.pause()) return
    if (this.breaks === MOST_BREAKS) this.giveUp?.(new UnstableConnection())
    else this.continueIn(PAUSE * this.breaks++)
  }

  /** Call it when the connection is back. */
  goOn(): void {
    if (this.task.pause()) this.continueIn(0)
  }

  stop(): void {
    // The client doesn't cancel a paused task.
    this.task.resume()
    this.task.cancel()
  }

  /** Continues from what the storage has. */
  private continueIn(ms: number): void {
    this.isAsking = true
    setTimeout(() => this.task.resume(), ms)
    this.expectProgress()
  }

  private follow(bytes: number): void {
    // Only the task's state has changed.
    if (bytes === this.sent) return
    this.sent = bytes
    this.expectProgress()
    if (!this.isAsking) return
    // The first number after a pause is what the storage has.
    this.isAsking = false
    if (bytes > this.arrived) this.breaks = 0
    this.arrived = bytes
  }

  private expectProgress(): void {
    clearTimeout(this.timer)
    const end = () => (this.patience ? this.stop() : this.goOn())
    this.timer = setTimeout(end, this.patience ?? STANDSTILL)
  }
}
