import type { ReactNode } from 'react'
import { Button } from '../form/Button'
import { Picture } from '../pictures/Picture'
import type { PictureName } from '../pictures/pictures'
import styles from './SheetRow.module.css'

interface Props {
  children: ReactNode
  /** The icon at the row's end. */
  icon?: PictureName
  /** Colours the row red, for actions that remove something. */
  isGrave?: boolean
  onClick: () => unknown
}

/** One of a sheet's choices. */
export function SheetRow({ children, icon = 'arrow-right-1', isGrave, onClick }: Props) {
  return (
    <Button className={`${styles.row} ${isGrave ? styles.grave : ''}`} onClick={() => onClick()}>
      <span>{children}</span>
      <Picture name={icon} size={22} />
    </Button>
  )
}
