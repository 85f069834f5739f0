/** An upload was given up, because the connection breaks before anything arrives. */
export class UnstableConnection extends Error {
  override readonly name = 'UnstableConnection'

  constructor() {
    super('The connection breaks too often for this upload.')
  }
}

/** By name, because an error from a worker loses its class. */
export function isUnstableConnection(error: unknown): boolean {
  return error instanceof Error && error.name === 'UnstableConnection'
}
