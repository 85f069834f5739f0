/** Another window of the app has the message files. */
export class MessagesInUse extends Error {
  override readonly name = 'MessagesInUse'

  constructor() {
    super('The messages are open in another window.')
  }
}

/** An error keeps its name on the way from the worker, but not its class. */
export function isInUse(error: unknown): boolean {
  return error instanceof Error && error.name === 'MessagesInUse'
}
