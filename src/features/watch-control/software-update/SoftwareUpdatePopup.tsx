import { t } from '@/core/texts/translations'
import { CustomButton } from '@/ui/form/CustomButton'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import styles from '@/ui/dialogs/Dialog.module.css'

export interface NewVersion {
  /** Whether the watch installs the new version by itself. */
  isAutomatic: boolean
  childAvatar?: string
  childName: string
}

/** Announces new software for a child's watch. Resolves to whether to install it now. */
export async function showSoftwareUpdatePopup(version: NewVersion): Promise<boolean> {
  const { isAutomatic, childAvatar, childName } = version
  const answer = await dialogStack.open<boolean>(
    (close) => (
      <div className={styles.centred}>
        <h2>{t('software_update')}</h2>
        <CustomAvatar size={60} avatar={childAvatar} />
        <p>{t('software_update_msg_3', { '@%': childName })}</p>
        <p>
          {isAutomatic
            ? t('software_update_msg_2', { '@level': '50' })
            : t('software_update_msg_4')}
        </p>
        <div className={styles.below}>
          {!isAutomatic && <CustomButton onClick={() => close(true)}>{t('updatnow')}</CustomButton>}
          <CustomButton look="soft" onClick={() => close(false)}>
            {t('dismiss')}
          </CustomButton>
        </div>
      </div>
    ),
    { label: t('software_update'), corner: 25 },
  )
  return answer === true
}
