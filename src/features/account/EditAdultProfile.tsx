import { IonContent } from '@ionic/react'
import { observer } from 'mobx-react-lite'
import { useCallback } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { Button } from '@/ui/form/Button'
import { CustomButton } from '@/ui/form/CustomButton'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useBackButton } from '@/ui/page/PageContext'
import { CustomAvatar } from '@/ui/pictures/CustomAvatar'
import { Picture } from '@/ui/pictures/Picture'
import styles from './EditAdultProfile.module.css'
import { EditAdultController } from './EditAdultController'
import { ProfileRow } from './ProfileRow'

export const EditAdultProfile = observer(function EditAdultProfile() {
  const controller = useController(() => new EditAdultController())
  const mayLeave = useCallback(() => controller.mayLeave(), [controller])
  useBackButton(mayLeave)
  const leave = async () => {
    if (await mayLeave()) await find('Navigator').back()
  }
  return (
    <>
      <CustomAppBar
        title={t('editprofile')}
        onBack={leave}
        actions={
          <CustomButton look="flat" isSmall onClick={() => controller.onDoneEdit()}>
            {t('done')}
          </CustomButton>
        }
      />
      <IonContent>
        <div className={styles.who}>
          <Button
            className={styles.picture}
            aria-label={t('choose_profile_picture')}
            onClick={() => controller.openImagePicker()}
          >
            <CustomAvatar size={80} avatar={controller.avatar} file={controller.pickedImage} />
            <Picture name="camera-icon" size={25} className={styles.camera} />
          </Button>
          <bdi>@{controller.username}</bdi>
        </div>
        <h2 className={styles.heading}>{t('personal')}</h2>
        <ProfileRow label={t('name')} controller={controller.controllerName} />
        <ProfileRow label={t('email_addr')} controller={controller.controllerEmail} type="email" />
        <ProfileRow
          label={t('about')}
          controller={controller.controllerAbout}
          onTap={() => controller.chooseAbout()}
        />
      </IonContent>
    </>
  )
})
