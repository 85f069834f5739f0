import { CustomAvatar } from '../pictures/CustomAvatar'
import styles from './CustomTileWidget.module.css'
import { SlidingRow } from './SlidingRow'

interface Props {
  avatar?: string
  title?: string
  subtitle?: string
  onDelete: () => unknown
}

/** A person in a list, with a button to remove them. */
export function CustomTileWidget({ avatar, title, subtitle, onDelete }: Props) {
  return (
    <SlidingRow onDelete={onDelete}>
      <div className={styles.tile}>
        <CustomAvatar size={40} avatar={avatar} />
        <div className={styles.text}>
          <span className={styles.title}>
            <bdi>{title}</bdi>
          </span>
          <span>
            <bdi>{subtitle}</bdi>
          </span>
        </div>
      </div>
    </SlidingRow>
  )
}
