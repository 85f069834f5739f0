/** The server gave no response, so it may or may not have done what it was asked for. */
export class NoConnection extends Error {
  override readonly name = 'NoConnection'

  constructor() {
    super('There is no connection to the server.')
  }
}

/** By name, because an error from a worker loses its class. */
export function isNoConnection(error: unknown): boolean {
  return error instanceof Error && error.name === 'NoConnection'
}
