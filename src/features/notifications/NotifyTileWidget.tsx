import { Button } from '@/ui/form/Button'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import { Picture } from '@/ui/pictures/Picture'
import type { PictureName } from '@/ui/pictures/pictures'
import { SlidingRow } from '@/ui/tiles/SlidingRow'
import styles from './NotifyTileWidget.module.css'

interface Props {
  avatar?: string
  title?: string
  subtitle?: string
  time?: string
  icon: PictureName
  isRead?: boolean
  onTap: () => unknown
  /** Without it the entry can't be pushed aside. */
  onDelete?: () => unknown
}

/** One entry of the notifications page. */
export function NotifyTileWidget({ onDelete, ...entry }: Props) {
  if (!onDelete) return <Entry {...entry} />
  return (
    <SlidingRow onDelete={onDelete}>
      <Entry {...entry} />
    </SlidingRow>
  )
}

function Entry({ avatar, title, subtitle, time, icon, isRead, onTap }: Omit<Props, 'onDelete'>) {
  return (
    <Button className={styles.entry} onClick={() => onTap()}>
      <span className={styles.picture}>
        <CustomAvatar size={52} avatar={avatar} />
        <Picture name={icon} size={28} className={styles.kind} />
      </span>
      <span className={styles.text}>
        <span className={`${styles.title} ${isRead ? '' : styles.unread}`}>{title?.trim()}</span>
        {subtitle && <span className={styles.quiet}>{subtitle}</span>}
        {time && <span className={styles.quiet}>{time}</span>}
      </span>
      {isRead === false && <span className={styles.dot} />}
    </Button>
  )
}
