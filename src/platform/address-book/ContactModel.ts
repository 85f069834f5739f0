/** A contact of the phone's address book. */
export interface ContactModel {
  displayName?: string
  middleName?: string
  /** The first number, without spaces and hyphens. */
  phone: string
}

/** The initials that stand for a picture. */
export function displayAvatarName({ displayName = '' }: ContactModel): string {
  const initials = displayName.split(' ', 2).map(([first = '']) => first)
  return initials.join('').toUpperCase()
}
