import { reportError } from './reportError'

type Closer = () => unknown

/** No closing of an account waits longer than this for one of its parts, so that signing out ends. */
const PATIENCE = 3000

/**
 * Everything that lives only as long as somebody is signed in. Whoever keeps something of the
 * account says here, where it is used, how that ends.
 */
class AccountScope {
  /**
   * Ends what is asked of the outside now, once the answer is nobody's concern any more. An answer
   * counts only as long as this is still the same. Absent while nobody is signed in.
   */
  signal?: AbortSignal

  private readonly everyTime = new Set<Closer>()
  private readonly held = new Set<Closer>()
  private questions = new AbortController()
  private farewells = new AbortController()
  private closing?: Promise<void>
  private readonly erasers = new Set<Closer>()
  private isErased = false

  /** Runs each time an account is closed: what empties boxes, settings and memory. */
  whenClosing(run: Closer): void {
    this.everyTime.add(run)
  }

  /** Ends one listener, timer or handle with the account, or earlier by the function returned. */
  hold(dispose: Closer): () => void {
    this.held.add(dispose)
    return () => {
      if (this.held.delete(dispose)) void attempt(dispose)
    }
  }

  /** The app starts with the account that was open when it ended. */
  resume(): void {
    this.questions = new AbortController()
    this.signal = this.questions.signal
  }

  /** Somebody signs in, on a phone that has nothing left of whoever was there before. */
  async begin(): Promise<void> {
    if (this.signal && !this.signal.aborted) return
    await (this.closing ?? this.close())
    this.closing = undefined
    this.resume()
  }

  /**
   * Ends what the account has asked for. What it asks from now on are farewells, which go on when it
   * has closed.
   */
  leave(): void {
    this.questions.abort()
    this.farewells = new AbortController()
    this.signal = this.farewells.signal
  }

  /** Before somebody signs in, since an account is known by the same token each time. */
  endFarewells(): void {
    this.farewells.abort()
  }

  close(): Promise<void> {
    this.questions.abort()
    this.signal = AbortSignal.abort()
    this.closing = this.end()
    return this.closing
  }

  /** Removes what outlives signing out, but not the account itself. */
  whenErasing(run: Closer): void {
    this.erasers.add(run)
  }

  /** The account doesn't exist any more, so that nothing of it is kept when it is closed. */
  eraseWhenClosing(): void {
    this.isErased = true
  }

  /** Listeners and timers end first, so that nothing writes into what is emptied after them. */
  private async end(): Promise<void> {
    const held = [...this.held]
    this.held.clear()
    await Promise.all(held.map(attempt))
    // Now that nobody writes any more, and as long as it is known whose it was.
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
