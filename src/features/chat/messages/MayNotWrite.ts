/** The chat takes nothing from the user any more. The message says so in the user's language. */
export class MayNotWrite extends Error {
  override readonly name = 'MayNotWrite'
}
