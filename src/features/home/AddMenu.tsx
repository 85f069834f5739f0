import { IonIcon, IonPopover } from '@ionic/react'
import { addCircleOutline } from 'ionicons/icons'
import { useRef, useState } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { CustomPopupMenuItem } from '@/ui/tiles/CustomPopupMenuItem'
import styles from './AddMenu.module.css'

/** The plus in the bar of the home tab, and what it offers. */
export function AddMenu() {
  const popover = useRef<HTMLIonPopoverElement>(null)
  const [opened, setOpened] = useState<Event>()
  const hasHelpDesk = !find('ProfileController').zendeskDisabled
  const then = (act: () => unknown) => async () => {
    await popover.current?.dismiss()
    await act()
  }
  return (
    <>
      <button
        type="button"
        className={styles.button}
        aria-label={t('add')}
        aria-haspopup="menu"
        onClick={(event) => setOpened(event.nativeEvent)}
      >
        <IonIcon icon={addCircleOutline} aria-hidden="true" />
      </button>
      <IonPopover
        ref={popover}
        className={styles.menu}
        isOpen={opened !== undefined}
        event={opened}
        alignment="end"
        arrow={false}
        onDidDismiss={() => setOpened(undefined)}
      >
        <div role="menu">
          <CustomPopupMenuItem
            title={t('new_post')}
            icon="icon-logo"
            hasDivider
            onTap={then(newPost)}
          />
          <CustomPopupMenuItem
            title={t('new_chat')}
            icon="icon-new-chat"
            hasDivider
            onTap={then(() => find('Navigator').open('/contactListPage'))}
          />
          <CustomPopupMenuItem
            title={t('add_contact')}
            icon="icon-add-contact"
            hasDivider
            onTap={then(() => find('Navigator').open('/addFriendsPage'))}
          />
          <CustomPopupMenuItem
            title={t('scan_code')}
            icon="icon-qr"
            hasDivider={hasHelpDesk}
            onTap={then(() => find('Navigator').open('/qrScannerPage'))}
          />
          {hasHelpDesk && (
            <CustomPopupMenuItem
              title={t('helpdesk')}
              icon="helpdesk-qa"
              onTap={then(() => find('ZendeskUtils').show())}
            />
          )}
        </div>
      </IonPopover>
    </>
  )
}

async function newPost(): Promise<void> {
  if (await find('PermissionHelper').getCameraPermission())
    await find('Navigator').open('/addPostPage')
}
