/** The server couldn't be reached, so nothing has happened, or it isn't known. */
export class NoLine extends Error {
  override readonly name = 'NoLine'

  constructor() {
    super('There is no line to the server.')
  }
}

/** An error keeps its name on the way from the worker, but not its class. */
export function isNoLine(error: unknown): boolean {
  return error instanceof Error && error.name === 'NoLine'
}
