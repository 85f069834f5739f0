import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { CustomButton } from '@/ui/form/CustomButton'
import { LabelTextField } from '@/ui/form/LabelTextField'
import { IonContent } from '@/ui/ionic/IonContent'
import { IonFooter } from '@/ui/ionic/IonFooter'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useArgument } from '@/ui/page/PageContext'
import { useLeave } from '@/ui/page/useLeave'
import { SwitchRow } from '@/ui/tiles/SwitchRow'
import { RoleSection } from '../requests/RoleSelector'
import { EditContactController } from './EditContactController'
import styles from '../requests/requestPage.module.css'

/** The form for a contact of the user or of a child. */
export const EditContactPage = observer(function EditContactPage() {
  const opened = useArgument('/editContactPage')
  const controller = useController(() => new EditContactController(opened))
  const leave = useLeave(controller)
  return (
    <>
      <CustomAppBar
        title={t('edit_contact')}
        onBack={leave}
        actions={
          <CustomButton look="flat" isSmall onClick={() => controller.onDoneEdit()}>
            {t('done')}
          </CustomButton>
        }
      />
      <IonContent>
        <div className={styles.page}>
          <LabelTextField label={t('alias')} controller={controller.alias} />
          {controller.canChangeRole && <RoleSection choice={controller.role} />}
          {find('Session').isAdult && <Hiding controller={controller} />}
        </div>
      </IonContent>
      <IonFooter className="ion-no-border">
        <div className={styles.footer}>
          <CustomButton look="destructive" isWide onClick={() => controller.removeContact()}>
            {t('remove_contact')}
          </CustomButton>
        </div>
      </IonFooter>
    </>
  )
})

const Hiding = observer(function Hiding({ controller }: { controller: EditContactController }) {
  const { hasChildren, hideQuiroForMe, hideQuiroForChild } = controller
  return (
    <section>
      <SwitchRow
        title={t(hasChildren ? 'hide_post_for_me_and_children' : 'hide_post_for_me')}
        value={hideQuiroForMe}
        onToggle={(isHidden) => controller.hideForMe(isHidden)}
      />
      {hasChildren && !hideQuiroForMe && (
        <SwitchRow
          title={t('hide_post_for_children')}
          value={hideQuiroForChild}
          onToggle={(isHidden) => controller.hideForChild(isHidden)}
        />
      )}
    </section>
  )
})
