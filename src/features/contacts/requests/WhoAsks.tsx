import { t } from '@/core/texts/translations'
import { Button } from '@/ui/form/Button'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import styles from './WhoAsks.module.css'

interface Props {
  avatar?: string
  name?: string
  phone?: string
  /** Opens the person's profile. */
  onTap?: () => unknown
}

/** The sender of a request. */
export function WhoAsks({ avatar, name, phone, onTap }: Props) {
  const Person = onTap ? Button : 'div'
  return (
    <Person className={styles.person} {...(onTap && { onClick: () => onTap() })}>
      <CustomAvatar size={80} avatar={avatar} />
      <strong>
        <bdi>{name}</bdi>
      </strong>
      {phone && (
        <span className={styles.phone}>
          {t('mobile_contact')}: <bdi>{phone}</bdi>
        </span>
      )}
    </Person>
  )
}
