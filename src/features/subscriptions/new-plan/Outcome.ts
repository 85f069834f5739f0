import { when } from 'mobx'
import { find } from '@/core/registry'

/** How long somebody needs to read what came of it. */
const READING_TIME = 2000

/** What comes of a page of others, on which the app's own page ends. */
export class Outcome {
  /** The app's own page has ended, and nobody waits any more. */
  hasGone = false
  private isKnown = false
  private page?: object
  private stay?: () => void

  onReady(): void {
    this.page = find('Navigator').page
  }

  onClose(): void {
    this.hasGone = true
    this.stay?.()
  }

  /** True for the first one only. Others tell the same thing again, or something else too late. */
  take(): boolean {
    const isFirst = !this.isKnown && !this.hasGone
    this.isKnown = true
    return isFirst
  }

  /** Lets the page leave once it has been read, but not before whatever covers it has gone. */
  leaveSoon(leave: () => unknown, after = READING_TIME): void {
    if (this.hasGone) return
    const timer = setTimeout(() => {
      this.stay = when(
        () => find('Navigator').page === this.page,
        () => void leave(),
      )
    }, after)
    this.stay = () => clearTimeout(timer)
  }
}
