import { showPersonCard } from '@/features/contacts/person/showPersonCard'

/** Whoever has written something: a post or a comment. */
interface Person {
  avatar?: string
  name?: string
  username?: string
}

/** Says who that is. */
export function showPostUserCard(
  { avatar, name, username }: Person,
  userType?: string,
  token?: string,
): Promise<void> {
  return showPersonCard({ token, avatar, name, username, isAdult: userType === 'PARENT' })
}
