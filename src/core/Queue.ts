/** Lets asynchronous work happen one after another, in the order in which it was asked for. */
export class Queue {
  private last: Promise<unknown> = Promise.resolve()
  private pending = 0

  /** Whether new work can begin at once. */
  get isIdle(): boolean {
    return this.pending === 0
  }

  add<T>(work: () => T | Promise<T>): Promise<T> {
    this.pending++
    const result = this.last.then(work).finally(() => this.pending--)
    this.last = result.catch(() => {})
    return result
  }
}
