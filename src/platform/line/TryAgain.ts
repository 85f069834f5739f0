import { reaction } from 'mobx'
import { findIfPresent } from '@/core/registry'

const PAUSE = 5000

/** Repeats what had no answer: once after a short pause, and then whenever the line is back. */
export class TryAgain {
  private hasRepeated = false
  private stopWaiting?: () => void

  constructor(private readonly run: () => unknown) {}

  /** After each failure. */
  later(): void {
    this.stopWaiting?.()
    const go = () => {
      this.stopWaiting?.()
      this.run()
    }
    const repeat = () => {
      this.hasRepeated = true
      go()
    }
    const timer = this.hasRepeated ? undefined : setTimeout(repeat, PAUSE)
    const stopListening = reaction(
      () => findIfPresent('Connectivity')?.isInternetAvailable,
      (isBack) => {
        if (!isBack) return
        this.hasRepeated = false
        go()
      },
    )
    this.stopWaiting = () => {
      clearTimeout(timer)
      stopListening()
    }
  }

  /** After a success, or when nobody needs it any more. */
  end(): void {
    this.stopWaiting?.()
    this.hasRepeated = false
  }
}
