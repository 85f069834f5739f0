/** Something that the user may not do, or no longer. `message` says why, in the user's language. */
export class MayNot extends Error {
  override readonly name = 'MayNot'
}
