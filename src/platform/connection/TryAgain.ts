import { whenBackOnline } from './isOffline'

const PAUSE = 5000

/** Repeats a request without a response: once after a pause, and whenever the connection is back. */
export class TryAgain {
  private hasRepeated = false
  private stopWaiting?: () => void

  constructor(private readonly run: () => unknown) {}

  /** Call it after each failure. */
  later(): void {
    this.stopWaiting?.()
    const repeat = () => {
      this.stopWaiting?.()
      this.hasRepeated = true
      this.run()
    }
    const timer = this.hasRepeated ? undefined : setTimeout(repeat, PAUSE)
    const stopListening = whenBackOnline(() => this.now())
    this.stopWaiting = () => {
      clearTimeout(timer)
      stopListening()
    }
  }

  /** Call it when the user needs the result now, such as a picture that comes back into view. */
  now(): void {
    this.end()
    this.run()
  }

  /** Call it after a success, or when the response isn't needed any more. */
  end(): void {
    this.stopWaiting?.()
    this.hasRepeated = false
  }
}
