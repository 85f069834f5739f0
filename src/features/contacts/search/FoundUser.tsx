import { openPerson } from '../openPerson'
import type { SearchUserModel } from '../records/SearchUserModel'
import { FriendsTile } from '../tiles/FriendsTile'

interface Props {
  user: SearchUserModel
  /** The child in whose name a parent searches. */
  childToken?: string
}

/** Somebody whom the server has found, to look at or to add. */
export function FoundUser({ user, childToken }: Props) {
  const { fullname, haveRelation, avatar, token, username } = user
  return (
    <FriendsTile
      name={fullname}
      avatar={avatar}
      token={token}
      username={username}
      requestorToken={childToken}
      hideAdd={haveRelation}
      onTap={() => openPerson({ token, avatar, childToken })}
    />
  )
}
