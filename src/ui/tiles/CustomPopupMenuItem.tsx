import { Button } from '../form/Button'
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
    <Button
      role="menuitem"
      className={`${styles.item} ${hasDivider ? styles.divided : ''}`}
      onClick={() => onTap()}
    >
      <Picture name={icon} size={25} />
      <span>{title}</span>
    </Button>
  )
}
