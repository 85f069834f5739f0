import { haptics } from '@/platform/device/haptics'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import styles from './ChildTileWidget.module.css'

interface Props {
  avatar?: string
  name?: string
  address?: string
  /** Text about the position's accuracy. Empty if there is no position. */
  accuracy: string
  onTap: () => unknown
}

/** A child in the list on a map. */
export function ChildTileWidget({ avatar, name, address, accuracy, onTap }: Props) {
  const tap = () => {
    haptics.heavy()
    void onTap()
  }
  return (
    <button type="button" className={styles.tile} onClick={tap}>
      <CustomAvatar size={48} avatar={avatar || 'default-avatar'} />
      <span className={styles.text}>
        <span className={styles.where}>
          <b>{name}</b>
          <bdi>{address}</bdi>
        </span>
        {accuracy && <span className={styles.accuracy}>{accuracy}</span>}
      </span>
    </button>
  )
}
