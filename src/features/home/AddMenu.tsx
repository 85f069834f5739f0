import { addCircleOutline } from 'ionicons/icons'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { ZendeskUtils } from '@/features/help-desk/ZendeskUtils'
import { showBottomSheetScanCode } from '@/features/linking/BottomSheetScanCode'
import { openImagePicker } from '@/features/moments/composer/openImagePicker'
import { PopupMenu } from '@/ui/page/PopupMenu'

/** The menu behind the plus button of the home tab. */
export function AddMenu() {
  const pages = find('Navigator')
  const helpDesk = {
    title: t('helpdesk'),
    icon: 'helpdesk-qa',
    onTap: () => ZendeskUtils.show(),
  } as const
  return (
    <PopupMenu
      icon={addCircleOutline}
      label={t('add')}
      entries={[
        { title: t('new_post'), icon: 'icon-logo', onTap: newPost },
        {
          title: t('new_chat'),
          icon: 'icon-new-chat',
          onTap: () => pages.open('/contactListPage', true),
        },
        {
          title: t('add_contact'),
          icon: 'icon-add-contact',
          onTap: () => pages.open('/addFriendsPage'),
        },
        { title: t('scan_code'), icon: 'icon-qr', onTap: showBottomSheetScanCode },
        ...(find('ProfileController').zendeskDisabled ? [] : [helpDesk]),
      ]}
    />
  )
}

/** Opens the picker for a new post, which needs access to the camera or the photos. */
async function newPost(): Promise<void> {
  const permissions = find('PermissionHelper')
  const hasCamera = await permissions.getCameraPermission()
  if ((await permissions.mediaPermissionWrapper()) || hasCamera) await openImagePicker()
}
