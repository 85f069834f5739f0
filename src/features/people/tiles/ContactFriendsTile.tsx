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
  /** For rows that open a page instead of a person: shows an icon instead of an avatar. */
  iconStyle?: boolean
  isAdmin?: boolean
  avatarSize?: number
  /** Grey text at the end of the row. */
  trailingText?: string
  /** Shows the label "view request". */
  showViewRequest?: boolean
  /** The number of open requests. 0 isn't shown. */
  requestCount?: number
  /** Whether the checkbox is ticked. Undefined for a row without one. */
  checkState?: boolean
  onTap?: () => unknown
}

/** The row of a contact, or of a page that is linked above the contacts. */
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
