import { t } from '@/core/texts/translations'
import { openPerson } from '../openPerson'
import type { SearchUserModel } from '../records/SearchUserModel'
import { relationTo } from '../relationTo'
import { FriendsTile } from '../tiles/FriendsTile'

interface Props {
  user: SearchUserModel
  /** The child in whose name a parent searches. */
  childToken?: string
}

/** Somebody whom the server has found, to look at or to add. */
export function FoundUser({ user, childToken }: Props) {
  const { fullname, haveRelation, avatar, token, username } = user
  const isAsked = token !== undefined && relationTo(token, childToken) === 'request_sent'
  return (
    <FriendsTile
      name={fullname}
      avatar={avatar}
      token={token}
      username={username}
      requestorToken={childToken}
      hideAdd={haveRelation}
      trailingText={isAsked ? t('request_sent') : undefined}
      onTap={() => openPerson({ token, avatar, childToken })}
    />
  )
}
