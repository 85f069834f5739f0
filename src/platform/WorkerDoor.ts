import { wrap, type Remote } from 'comlink'
import { reportError } from '@/core/reportError'
import { wait } from '@/core/wait'

const MOST_ATTEMPTS = 3
const PAUSE = 1000

/** The worker was replaced before it responded. It may or may not have done the work. */
export class WorkerRestarted extends Error {
  override readonly name = 'WorkerRestarted'

  constructor() {
    super('The worker has been restarted.')
  }
}

/**
 * Starts a worker when it is first needed. One that doesn't start is tried again a few times. If that
 * fails too, the waiting callers get the error, and the next `open` tries again.
 */
export class WorkerDoor<D> {
  private opening?: Promise<Remote<D>>
  private worker?: Worker
  /** Aborted when the running worker is replaced. */
  private life?: AbortController

  constructor(
    private readonly make: () => Worker,
    /** The first request. Its response shows that the worker runs. */
    private readonly greet: (door: Remote<D>) => Promise<unknown>,
  ) {}

  open(): Promise<Remote<D>> {
    if (this.opening) return this.opening
    const opening = this.start()
    this.opening = opening
    opening.catch(() => (this.opening = undefined))
    return opening
  }

  close(): void {
    this.worker?.terminate()
  }

  /** Terminates a running worker, so that the next `open` starts a new one. */
  restart(): void {
    // A worker that is still starting needn't be replaced.
    if (!this.life) return
    this.worker?.terminate()
    this.opening = undefined
    this.life.abort(new WorkerRestarted())
    this.life = undefined
  }

  /** Rejects if the worker is terminated before it responds; the request alone would wait forever. */
  responseOf<T>(request: Promise<T>): Promise<T> {
    if (!this.life) return Promise.reject(new WorkerRestarted())
    const { signal } = this.life
    return new Promise((resolve, reject) => {
      const end = () => reject(signal.reason as Error)
      signal.addEventListener('abort', end)
      request.then(resolve, reject).finally(() => signal.removeEventListener('abort', end))
    })
  }

  private async start(): Promise<Remote<D>> {
    for (let attempt = 1; ; attempt++) {
      try {
        return await this.attempt()
      } catch (error) {
        if (attempt === MOST_ATTEMPTS) throw error
        reportError('WorkerDoor', error)
        await wait(attempt * PAUSE)
      }
    }
  }

  private async attempt(): Promise<Remote<D>> {
    const worker = this.make()
    this.worker = worker
    const door = wrap<D>(worker)
    const failure = new Promise<never>((_, reject) => {
      worker.onerror = (event) => {
        event.preventDefault()
        reject(new Error(`A worker doesn't start. ${event.message ?? ''}`))
      }
    })
    try {
      await Promise.race([this.greet(door), failure])
      this.life = new AbortController()
      return door
    } catch (error) {
      worker.terminate()
      throw error
    } finally {
      // Later errors have nothing to do with the start.
      worker.onerror = null
    }
  }
}
