import { Picture } from '../pictures/Picture'
import type { PictureName } from '../pictures/pictures'
import styles from './CustomPopupMenuItem.module.css'

interface Props {
  title: string
  icon: PictureName
  onTap: () => unknown
  hasDivider?: boolean
}

/** An entry of a pop-up menu. */
export function CustomPopupMenuItem({ title, icon, onTap, hasDivider }: Props) {
  return (
    <button
      type="button"
      role="menuitem"
      className={`${styles.item} ${hasDivider ? styles.divided : ''}`}
      onClick={() => void onTap()}
    >
      <Picture name={icon} size={25} />
      <span>{title}</span>
    </button>
  )
}
