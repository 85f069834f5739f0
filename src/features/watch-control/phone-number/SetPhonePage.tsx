import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { CustomButton } from '@/ui/form/CustomButton'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useArgument } from '@/ui/page/PageContext'
import { ChildPhoneField } from './ChildPhoneField'
import styles from './setPhone.module.css'
import { SetPhoneController } from './SetPhoneController'

/** Asks for the phone number of a newly linked watch or phone. */
export const SetPhonePage = observer(function SetPhonePage() {
  const device = useArgument('/setPhonePage')
  const controller = useController(() => new SetPhoneController(device))
  return (
    <>
      <CustomAppBar />
      <IonContent>
        <div className={styles.form}>
          <h2>{t('add_phone_number')}</h2>
          <p>{t('you_can_call_your_child_from_the_app')}</p>
          {controller.hasWhitelist && <p>{t('whitelist_function_will_then_be_enabled')}</p>}
          <ChildPhoneField
            controller={controller}
            onChooseCountry={() => controller.country.chooseCountry()}
            onDone={() => controller.addPhoneNumber()}
          />
          <CustomButton isWide onClick={() => controller.addPhoneNumber()}>
            {t('continue_')}
          </CustomButton>
          <h2>{t('data_only_sim')}</h2>
          <p>{t('you_can_skip_the_above_step')}</p>
          <CustomButton look="quiet" isWide onClick={() => controller.leave()}>
            {t('skip_phone_number')}
          </CustomButton>
        </div>
      </IonContent>
    </>
  )
})
