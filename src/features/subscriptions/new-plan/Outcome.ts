import { when } from 'mobx'
import { find } from '@/core/registry'

/** ms for which the user can read the result before the page closes. */
const READING_TIME = 2000

/** Handles the result of an outside page, such as a shop, after which the app's own page closes. */
export class Outcome {
  /** The app's own page has closed, so results no longer matter. */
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

  /** True for the first result only. Later ones are repetitions, or come too late. */
  take(): boolean {
    const isFirst = !this.isKnown && !this.hasGone
    this.isKnown = true
    return isFirst
  }

  /** Closes the page after a while, but only once no other page covers it. */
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
