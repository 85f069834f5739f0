import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { LauncherUtils } from '@/platform/device/LauncherUtils'
import { environment } from '@/platform/environment'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { CustomButton } from '@/ui/form/CustomButton'
import type { MobileAppVersion } from './MobileAppVersion'
import { ReleaseNotes } from './ReleaseNotes'
import styles from './showUpdateDialog.module.css'

/** Stays open until the user taps "remind me later", even after a visit to the store. */
export function showUpdateDialog(release: MobileAppVersion): Promise<void> {
  const storage = find('LocalStorage')
  const { version = '' } = release
  const update = async () => {
    await storage.setUpdateShown(true, version)
    LauncherUtils.launchURL(environment('ANDROID_STORE_URL'))
  }
  return dialogStack.open(
    (close) => {
      const remindLater = async () => {
        await storage.setUpdateShown(false, version)
        await storage.setLastUpdateDate(new Date())
        close()
      }
      return (
        <div className={styles.dialog}>
          <h1>{t('new_update_available')}</h1>
          <ReleaseNotes release={release} />
          <CustomButton isWide onClick={update}>
            {t('updatnow')}
          </CustomButton>
          <CustomButton look="plain" onClick={remindLater}>
            {t('remind_me_later')}
          </CustomButton>
        </div>
      )
    },
    { canDismiss: false, label: t('new_update_available'), corner: 10, outlivesPage: true },
  )
}
