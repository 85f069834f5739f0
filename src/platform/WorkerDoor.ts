import { wrap, type Remote } from 'comlink'
import { reportError } from '@/core/reportError'
import { wait } from '@/core/wait'

const MOST_ATTEMPTS = 3
const PAUSE = 1000

/** The worker was replaced before it could respond; whether it did what was asked isn't known. */
export class WorkerRestarted extends Error {
  override readonly name = 'WorkerRestarted'

  constructor() {
    super('The worker has been restarted.')
  }
}

/**
 * The way to a worker, which starts when it is first needed. One that doesn't start is started anew a
 * few times; then those who wait for it are told, and the next question tries again.
 */
export class WorkerDoor<D> {
  private opening?: Promise<Remote<D>>
  private worker?: Worker
  /** Aborted when the running worker is replaced. */
  private life?: AbortController

  constructor(
    private readonly make: () => Worker,
    /** The first question, whose answer says that the worker runs. */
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

  /** Ends a running worker, so that the next call of `open` starts a new one. */
  restart(): void {
    // One that is just starting is new enough.
    if (!this.life) return
    this.worker?.terminate()
    this.opening = undefined
    this.life.abort(new WorkerRestarted())
    this.life = undefined
  }

  /** The response of the running worker. A terminated one never sends any, so this rejects then. */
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
      // Later errors are none of the start.
      worker.onerror = null
    }
  }
}
