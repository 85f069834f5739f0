/**
 * A person in a chat or a list of people. Formerly part of `Tessel`, whose other parts are in
 * `MemberAvatar`, `roomOf` and `internetLookUp`.
 */
export interface Member {
  /** A picture that the user chose for this member. */
  aliasAvatar?: Blob
  avatar?: string
  /** The name that the user gave this member. */
  aliasName?: string
  nickname?: string
  name?: string
}

export function getNickname({ aliasName, nickname, name }: Member): string | undefined {
  return aliasName ?? nickname ?? name
}

/** One or two letters that stand for a name without a picture. */
export function getInitials(name = ''): string {
  const [first, second] = name
    .replace(/[^A-Za-z0-9_ ]/g, '')
    .toUpperCase()
    .split(' ')
    .filter(Boolean)
  if (!first) return '?'
  return second ? first.charAt(0) + second.charAt(0) : first.slice(0, 2)
}
