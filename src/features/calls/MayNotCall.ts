/** The receiver isn't a contact any more. `message` says so in the user's language. */
export class MayNotCall extends Error {
  override readonly name = 'MayNotCall'
}
