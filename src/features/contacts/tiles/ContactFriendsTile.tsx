import type { ReactNode } from 'react'
import { t } from '@/core/texts/translations'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import { Picture } from '@/ui/pictures/Picture'
import { iconOf } from '@/ui/pictures/pictures'
import styles from './ContactFriendsTile.module.css'
import { PersonRow } from './PersonRow'

interface Props {
  /** A web address, or the name of one of the app's own pictures. */
  avatar?: string
  title?: ReactNode
  subtitle?: string
  /** The row is a way to somewhere, with an icon in place of a face. */
  iconStyle?: boolean
  isAdmin?: boolean
  avatarSize?: number
  /** In grey at the end. */
  trailingText?: string
  /** Offers to look at the request that this person has sent. */
  showViewRequest?: boolean
  /** How many requests wait; none shows nothing. */
  requestCount?: number
  /** Without it there is no box to tick. */
  checkState?: boolean
  onTap?: () => unknown
}

/** One contact, or one of the ways that stand above the contacts. */
export function ContactFriendsTile(props: Props) {
  const { avatar, title, subtitle, iconStyle, isAdmin, avatarSize = 40, trailingText } = props
  const { showViewRequest, requestCount = 0, checkState, onTap } = props
  const isIcon = iconStyle && avatar !== undefined && iconOf(avatar) !== undefined
  return (
    <div className={styles.tile}>
      <PersonRow
        picture={
          <CustomAvatar
            size={avatarSize}
            avatar={avatar}
            padding={isIcon ? avatarSize / 4 : 0}
            background={iconStyle ? 'var(--field)' : undefined}
          />
        }
        title={title}
        subtitle={subtitle}
        isAdmin={isAdmin}
        isSecondary={iconStyle}
        isChecked={checkState}
        onTap={onTap}
      >
        {trailingText && <span className={styles.trailing}>{trailingText}</span>}
        {showViewRequest && <span className={styles.pill}>{t('view_friend_request')}</span>}
        {requestCount > 0 && <span className={styles.count}>{requestCount}</span>}
        {checkState !== undefined && (
          <Picture name={checkState ? 'check-on' : 'check-off'} size={30} />
        )}
      </PersonRow>
    </div>
  )
}
