import { IonIcon } from '@ionic/react'
import { ellipsisHorizontal } from 'ionicons/icons'
import { useId, useRef } from 'react'
import { t } from '@/core/texts/translations'
import { CustomPopupMenuItem } from '@/ui/tiles/CustomPopupMenuItem'
import styles from './NotificationMenu.module.css'

/** What can be done with all notifications at once. */
export function NotificationMenu({ onSelected }: { onSelected: (index: number) => unknown }) {
  const id = useId()
  const menu = useRef<HTMLDivElement>(null)
  const choose = (index: number) => {
    menu.current?.hidePopover()
    return onSelected(index)
  }
  return (
    <>
      <button type="button" className={styles.button} popoverTarget={id} aria-label={t('more')}>
        <IonIcon icon={ellipsisHorizontal} aria-hidden="true" />
      </button>
      <div ref={menu} id={id} popover="auto" role="menu" className={styles.menu}>
        <CustomPopupMenuItem
          title={t('mark_all_as_read')}
          icon="toast-success"
          onTap={() => choose(0)}
          hasDivider
        />
        <CustomPopupMenuItem
          title={t('clear_notifications')}
          icon="delete"
          onTap={() => choose(1)}
        />
      </div>
    </>
  )
}
