import { reportError } from './reportError'

type Closer = () => unknown

/** ms that each part gets to close, so that signing out can't hang. */
const PATIENCE = 3000

/**
 * Everything that lives only while somebody is signed in. Whatever belongs to the account registers
 * here how it is closed.
 */
class AccountScope {
  /**
   * Aborts this account's requests when it closes, except those of signing out itself. A response
   * counts only while this signal is the same. Undefined while nobody is signed in.
   */
  signal?: AbortSignal

  private readonly everyTime = new Set<Closer>()
  private readonly held = new Set<Closer>()
  private requests = new AbortController()
  private signOutRequests = new AbortController()
  private closing?: Promise<void>
  private readonly erasers = new Set<Closer>()
  private isErased = false

  /** Runs each time an account closes, to empty boxes, settings and memory. */
  whenClosing(run: Closer): void {
    this.everyTime.add(run)
  }

  /**
   * Closes one listener, timer or handle with the account, or earlier through the returned function.
   */
  hold(dispose: Closer): () => void {
    this.held.add(dispose)
    return () => {
      if (this.held.delete(dispose)) void attempt(dispose)
    }
  }

  /** The app starts, and the last user is still signed in. */
  resume(): void {
    this.requests = new AbortController()
    this.signal = this.requests.signal
  }

  /** Somebody signs in. Waits until the last account is closed, so that nothing of it is left. */
  async begin(): Promise<void> {
    if (this.signal && !this.signal.aborted) return
    await (this.closing ?? this.close())
    this.closing = undefined
    this.resume()
  }

  /**
   * Aborts the account's requests. Those made from now on belong to signing out, and go on after it has
   * closed.
   */
  leave(): void {
    this.requests.abort()
    this.signOutRequests = new AbortController()
    this.signal = this.signOutRequests.signal
  }

  /** Aborts a late sign-out, which would end the new session: the token may be the same. */
  abortSignOut(): void {
    this.signOutRequests.abort()
  }

  close(): Promise<void> {
    this.requests.abort()
    this.signal = AbortSignal.abort()
    this.closing = this.end()
    return this.closing
  }

  /** For what stays on the phone after signing out, and goes when the account is deleted. */
  whenErasing(run: Closer): void {
    this.erasers.add(run)
  }

  /** The account was deleted, so closing it also runs the erasers. */
  eraseWhenClosing(): void {
    this.isErased = true
  }

  /** Listeners and timers end first, so that nothing writes into what is emptied after them. */
  private async end(): Promise<void> {
    const held = [...this.held]
    this.held.clear()
    await Promise.all(held.map(attempt))
    // Only now does nothing write any more, and the user is still known.
    if (this.isErased) await Promise.all([...this.erasers].map(attempt))
    this.isErased = false
    await Promise.all([...this.everyTime].map(attempt))
    this.signal = undefined
  }
}

async function attempt(run: Closer): Promise<void> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const tooLate = new Promise<void>((resolve) => (timer = setTimeout(resolve, PATIENCE)))
  try {
    await Promise.race([run(), tooLate])
  } catch (error) {
    reportError('accountScope', error)
  } finally {
    clearTimeout(timer)
  }
}

export const accountScope = new AccountScope()
