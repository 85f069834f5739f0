import { IonIcon } from '@ionic/react'
import { useRef } from 'react'
import { t } from '@/core/texts/translations'
import { CustomAvatar } from '../pictures/CustomAvatar'
import { Picture } from '../pictures/Picture'
import { iconOf, type PictureName } from '../pictures/pictures'
import styles from './SettingsHelperWidget.module.css'

interface Props {
  title?: string
  /** What stands at the row's beginning: a person, one of the app's pictures, or any icon's data. */
  avatar?: string
  picture?: PictureName
  icon?: string
  iconColor?: string
  /** In grey before the arrow. */
  subtitle?: string
  fontSize?: number
  hasDivider?: boolean
  /** The child is another family's: it can't be opened, only taken from the list. */
  isLocationSharing?: boolean
  /** A number in a red circle at the row's end. */
  badge?: number
  onTap?: () => unknown
  onLongPress?: () => unknown
}

const LONG = 500

/** One row of a settings page. */
export function SettingsHelperWidget(props: Props) {
  const { title = '', avatar, picture, icon, iconColor, subtitle, fontSize = 16 } = props
  const { hasDivider, isLocationSharing, badge = 0, onTap, onLongPress } = props
  const press = useLongPress(isLocationSharing ? onLongPress : undefined)
  return (
    <button
      type="button"
      className={`${styles.row} ${hasDivider ? styles.divided : ''}`}
      style={{ fontSize }}
      {...(isLocationSharing ? press : { onClick: () => void onTap?.() })}
    >
      <span className={avatar === undefined ? styles.icon : styles.avatar}>
        {avatar !== undefined && (
          <CustomAvatar size={44} avatar={avatar} padding={iconOf(avatar) ? 10 : 0} />
        )}
        {picture && <Picture name={picture} size={26} />}
        {icon && <IonIcon icon={icon} style={{ color: iconColor }} aria-hidden="true" />}
      </span>
      <span className={styles.title}>{title}</span>
      {isLocationSharing ? (
        <span className={styles.sharing}>{t('location_sharing')}</span>
      ) : (
        <>
          {subtitle && <span className={styles.subtitle}>{subtitle}</span>}
          {badge > 0 && <span className={styles.badge}>{badge}</span>}
          <Picture name="arrow-right-1" size={16} className={styles.arrow} />
        </>
      )}
    </button>
  )
}

/** A finger that rests; a keyboard and a screen reader press as always. */
function useLongPress(run?: () => unknown) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const end = () => clearTimeout(timer.current)
  return {
    onPointerDown: () => {
      end()
      timer.current = setTimeout(() => void run?.(), LONG)
    },
    onPointerUp: end,
    onPointerLeave: end,
    onPointerCancel: end,
    onContextMenu: (event: { preventDefault(): void }) => event.preventDefault(),
    onClick: (event: { detail: number }) => {
      // Only a finger's or a mouse's click counts its presses.
      if (event.detail === 0) void run?.()
    },
  }
}
