/** The user may not write in the chat any more. `message` says so in the user's language. */
export class MayNotWrite extends Error {
  override readonly name = 'MayNotWrite'
}
