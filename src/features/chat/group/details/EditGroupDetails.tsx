import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { CustomButton } from '@/ui/form/CustomButton'
import { CustomRadio } from '@/ui/form/CustomRadio'
import { LabelTextField } from '@/ui/form/LabelTextField'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useArgument } from '@/ui/page/PageContext'
import { useLeave } from '@/ui/page/useLeave'
import { EditGroupController } from './EditGroupController'
import styles from './EditGroupDetails.module.css'

declare module '@/core/routes' {
  interface RouteArguments {
    '/EditGroupDetails': { groupId: string }
  }
}

/** The form for a group's name and description, and for who may write. */
export const EditGroupDetails = observer(function EditGroupDetails() {
  const { groupId } = useArgument('/EditGroupDetails')
  const controller = useController(() => new EditGroupController(groupId))
  const leave = useLeave(controller)
  const choice = {
    groupValue: controller.type,
    onChange: (type: string) => controller.chooseType(type),
  }
  return (
    <>
      <CustomAppBar
        title={t('editgroup')}
        onBack={leave}
        actions={
          <CustomButton look="flat" isSmall onClick={() => controller.save()}>
            {t('save')}
          </CustomButton>
        }
      />
      <IonContent className={styles.form}>
        <LabelTextField
          controller={controller.controllerName}
          label={t('groupname')}
          autoCapitalize="sentences"
        />
        <LabelTextField
          controller={controller.controllerDescription}
          label={t('groupdesc')}
          autoCapitalize="sentences"
          lines={4}
        />
        {controller.mayChooseType && (
          <div role="radiogroup" aria-label={t('grouptype')} className={styles.types}>
            <h2>{t('grouptype')}</h2>
            <CustomRadio value="Both User & Admin Messages Allowed" {...choice}>
              {t('bothuseradmin')}
            </CustomRadio>
            <CustomRadio value="Only Admin Messages Allowed" {...choice}>
              {t('onlyadmin')}
            </CustomRadio>
          </div>
        )}
      </IonContent>
    </>
  )
})
