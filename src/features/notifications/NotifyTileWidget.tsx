import { Button } from '@/ui/form/Button'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import { Picture } from '@/ui/pictures/Picture'
import type { PictureName } from '@/ui/pictures/pictures'
import { SlidingRow } from '@/ui/tiles/SlidingRow'
import { TimeAgo } from '@/ui/tiles/TimeAgo'
import styles from './NotifyTileWidget.module.css'

interface Props {
  avatar?: string
  title?: string
  /** Shows a long title whole, for an entry that opens nothing. */
  isWhole?: boolean
  subtitle?: string
  /** The time of the notification. */
  moment?: string
  icon: PictureName
  isRead?: boolean
  onTap: () => unknown
  /** If given, the entry can be slid aside and deleted. */
  onDelete?: () => unknown
}

/** An entry of the notifications page. */
export function NotifyTileWidget({ onDelete, ...entry }: Props) {
  if (!onDelete) return <Entry {...entry} />
  return (
    <SlidingRow onDelete={onDelete}>
      <Entry {...entry} />
    </SlidingRow>
  )
}

function Entry(entry: Omit<Props, 'onDelete'>) {
  const { avatar, title, isWhole, subtitle, moment, icon, isRead, onTap } = entry
  const look = [styles.title, !isWhole && styles.short, !isRead && styles.unread]
  return (
    <Button className={styles.entry} onClick={() => onTap()}>
      <span className={styles.picture}>
        <CustomAvatar size={52} avatar={avatar} />
        <Picture name={icon} size={28} className={styles.kind} />
      </span>
      <span className={styles.text}>
        <span className={look.filter(Boolean).join(' ')}>{title}</span>
        {subtitle && <span className={styles.quiet}>{subtitle}</span>}
        {moment && <TimeAgo className={styles.quiet} moment={moment} />}
      </span>
      {isRead === false && <span className={styles.dot} />}
    </Button>
  )
}
