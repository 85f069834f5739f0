/** A page of others inside the app, such as a shop's, and what the app wants to hear of it. */
export interface OutsidePage {
  address: string
  /** What it is for. */
  title: string
  /** How the addresses begin that lead back to the app. */
  returnsTo: string
  /** How much of it has come, from 0 to 1. */
  onProgress: (share: number) => void
  /** It goes to such an address; the same one may be told twice. */
  onReturn: (address: string) => void
  /** The user has taken it away. */
  onClose: () => void
}

/** Shows the page, in `place` or above everything, and ends with what takes it away. */
export type ShowOutsidePage = (page: OutsidePage, place: HTMLElement) => Promise<() => unknown>
