import { Button } from '@/ui/form/Button'
import { Picture } from '@/ui/pictures/Picture'
import styles from './GeneralTileWidget.module.css'

interface Props {
  title: string
  fontSize: number
  hasDivider?: boolean
  onTap: () => unknown
}

/** A row of a settings page that opens another page. */
export function GeneralTileWidget({ title, fontSize, hasDivider, onTap }: Props) {
  return (
    <Button
      className={`${styles.tile} ${hasDivider ? styles.divided : ''}`}
      style={{ fontSize }}
      onClick={() => onTap()}
    >
      <span className={styles.title}>{title}</span>
      <Picture name="arrow-right-1" size={16} className={styles.arrow} />
    </Button>
  )
}
