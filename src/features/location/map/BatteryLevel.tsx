import { flash } from 'ionicons/icons'
import { t } from '@/core/texts/translations'
import { Icon } from '@/ui/pictures/Icon'
import styles from './BatteryLevel.module.css'

interface Props {
  /** In percent. */
  level: number
  isCharging: boolean
}

/** A small battery icon, filled according to its level. */
export function BatteryLevel({ level, isCharging }: Props) {
  return (
    <span className={styles.battery} role="img" aria-label={`${t('Battery')}: ${level}%`}>
      <span className={styles.level} style={{ width: `${level}%` }} />
      {isCharging ? <Icon className={styles.bolt} icon={flash} /> : <span>{level}</span>}
    </span>
  )
}
