import type { ReactNode } from 'react'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import styles from './AccountOwner.module.css'

interface Props {
  username?: string
  /** Shown above the user name. */
  name?: string
  avatar?: string
  /** Shown instead of the avatar. */
  picture?: ReactNode
}

/** Shows whose account a page is about: picture, name and user name. */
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
