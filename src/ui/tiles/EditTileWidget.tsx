import { Button } from '../form/Button'
import { Picture } from '../pictures/Picture'
import type { PictureName } from '../pictures/pictures'
import styles from './EditTileWidget.module.css'

interface Props {
  title: string
  icon: PictureName
  onTap: () => unknown
}

/** An action, with its icon at the end of the row. */
export function EditTileWidget({ title, icon, onTap }: Props) {
  return (
    <Button className={styles.tile} onClick={() => onTap()}>
      <span>{title}</span>
      <Picture name={icon} size={18} />
    </Button>
  )
}
