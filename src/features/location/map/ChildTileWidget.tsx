import { haptics } from '@/platform/device/haptics'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import { TimeAgo } from '@/ui/tiles/TimeAgo'
import styles from './ChildTileWidget.module.css'

interface Props {
  avatar?: string
  name?: string
  address?: string
  /** Text about the position's accuracy. Empty if there is no position. */
  accuracy: string
  /** When the child was there. Empty if that is unknown. */
  moment: string
  onTap: () => unknown
}

/** A child in the list on a map. */
export function ChildTileWidget({ avatar, name, address, accuracy, moment, onTap }: Props) {
  const tap = () => {
    haptics.heavy()
    void onTap()
  }
  return (
    <button type="button" className={styles.tile} onClick={tap}>
      <CustomAvatar size={48} avatar={avatar || 'default-avatar'} />
      <span className={styles.text}>
        <span className={styles.where}>
          <b>
            <bdi className="cut">{name}</bdi>
          </b>
          <bdi>{address}</bdi>
        </span>
        <span className={styles.facts}>
          <TimeAgo moment={moment} />
          {accuracy && <span>{accuracy}</span>}
        </span>
      </span>
    </button>
  )
}
