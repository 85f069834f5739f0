import type { ReactNode } from 'react'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import styles from './AccountOwner.module.css'

interface Props {
  username?: string
  /** Above the user name. */
  name?: string
  avatar?: string
  /** In place of the avatar. */
  picture?: ReactNode
}

/** Whose account a page is about. */
export function AccountOwner({ username, name, avatar, picture }: Props) {
  return (
    <div className={styles.owner}>
      {picture ?? <CustomAvatar size={80} avatar={avatar} />}
      {name && (
        <strong>
          <bdi>{name}</bdi>
        </strong>
      )}
      {username !== undefined && <bdi>@{username}</bdi>}
    </div>
  )
}
