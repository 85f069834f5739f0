import { haptics } from '@/platform/device/haptics'
import { Button } from '../form/Button'
import { Picture } from '../pictures/Picture'
import type { PictureName } from '../pictures/pictures'
import styles from './MapButton.module.css'

interface Props {
  picture: PictureName
  /** What a screen reader says. */
  label: string
  onClick: () => unknown
}

/** A round button above a map. */
export function MapButton({ picture, label, onClick }: Props) {
  return (
    <Button
      className={styles.button}
      aria-label={label}
      onClick={() => {
        haptics.heavy()
        return onClick()
      }}
    >
      <Picture name={picture} size={22} />
    </Button>
  )
}
