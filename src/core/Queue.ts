/** Lets asynchronous work happen one after another, in the order in which it was asked for. */
export class Queue {
  private last: Promise<unknown> = Promise.resolve()

  add<T>(work: () => T | Promise<T>): Promise<T> {
    const result = this.last.then(work)
    this.last = result.catch(() => {})
    return result
  }
}
