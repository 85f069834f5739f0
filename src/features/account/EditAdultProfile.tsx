import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { CustomButton } from '@/ui/form/CustomButton'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useLeave } from '@/ui/page/useLeave'
import { AccountOwner } from './AccountOwner'
import styles from './EditAdultProfile.module.css'
import { EditAdultController } from './EditAdultController'
import { ProfilePicture } from './ProfilePicture'
import { ProfileRow } from './ProfileRow'

export const EditAdultProfile = observer(function EditAdultProfile() {
  const controller = useController(() => new EditAdultController())
  const leave = useLeave(controller)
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
        <AccountOwner
          username={controller.username}
          picture={<ProfilePicture avatar={controller.avatar} picked={controller.pickedImage} />}
        />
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
