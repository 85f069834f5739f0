import { ellipsisHorizontal } from 'ionicons/icons'
import { t } from '@/core/texts/translations'
import { PopupMenu } from '@/ui/page/PopupMenu'

/** The menu for all notifications: mark them as read, or clear them. */
export function NotificationMenu({ onSelected }: { onSelected: (index: number) => unknown }) {
  return (
    <PopupMenu
      icon={ellipsisHorizontal}
      label={t('more')}
      entries={[
        { title: t('mark_all_as_read'), icon: 'toast-success', onTap: () => onSelected(0) },
        { title: t('clear_notifications'), icon: 'delete', onTap: () => onSelected(1) },
      ]}
    />
  )
}
