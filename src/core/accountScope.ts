import { reportError } from './reportError'

type Closer = () => unknown

/** No closing of an account waits longer than this for one of its parts, so that signing out ends. */
const PATIENCE = 3000

/**
 * Everything that lives only as long as somebody is signed in. Whoever keeps something of the
 * account says here, where it is used, how that ends.
 */
class AccountScope {
  private readonly everyTime = new Set<Closer>()
  private readonly held = new Set<Closer>()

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

  /** Listeners and timers end first, so that nothing writes into what is emptied after them. */
  async close(): Promise<void> {
    const held = [...this.held]
    this.held.clear()
    await Promise.all(held.map(attempt))
    await Promise.all([...this.everyTime].map(attempt))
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
