import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { LinkInText } from '@/ui/form/LinkInText'
import { CustomButton } from '@/ui/form/CustomButton'
import { CustomRadio } from '@/ui/form/CustomRadio'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useArgument } from '@/ui/page/PageContext'
import { GuideTile } from '@/ui/tiles/GuideTile'
import { LinkDeviceController, upgradeOptions } from './LinkDeviceController'
import styles from './linking.module.css'

/** Links a watch. One that still has the old system is registered for the update first. */
export const UpgradeNuboOSPage = observer(function UpgradeNuboOSPage() {
  const opened = useArgument('/upgradeToNuboOSUploadPage')
  const controller = useController(() => new LinkDeviceController(opened), 'LinkDeviceController')
  const { upgradeOption } = controller
  const isUpgraded = upgradeOption === 'already_upgraded_to_NuboOS'
  return (
    <>
      <CustomAppBar />
      <IonContent>
        <div className={`${styles.page} ${styles.wide}`}>
          <div className={styles.upgrade}>
            <h2>{t('upgrade_to_NuboOS')}</h2>
            <p>{t('watchUpgradeWarning1')}</p>
            <p>{t('watchUpgradeWarning2')}</p>
            <div role="radiogroup" aria-label={t('upgrade_to_NuboOS')}>
              {upgradeOptions.map((option) => (
                <CustomRadio
                  key={option}
                  value={option}
                  groupValue={upgradeOption}
                  onChange={(chosen) => controller.chooseUpgradeOption(chosen)}
                >
                  {t(option)}
                </CustomRadio>
              ))}
            </div>
            {isUpgraded ? <p>{t('link_zorvan_nubo_desc')}</p> : <Steps controller={controller} />}
          </div>
          <CustomButton isWide onClick={isUpgraded ? () => controller.onScanQrCode() : undefined}>
            {t('scan_qr')}
          </CustomButton>
        </div>
      </IonContent>
    </>
  )
})

function Steps({ controller }: { controller: LinkDeviceController }) {
  return (
    <>
      <h3>{t('step_1')}</h3>
      <p>
        {t('screenshot_prompt')}{' '}
        <LinkInText onClick={() => controller.openPhoneGuideDialogue()}>
          {t('where_is_it')}
        </LinkInText>
      </p>
      <GuideTile title={t('open_Zorvan_Nubo_app')} onTap={() => controller.openZorvanNuboApp()} />
      <h3>{t('step_2')}</h3>
      <p>{t('upload_screenshot_prompt')}</p>
      <GuideTile
        title={t('upload_the_screenshot_image')}
        onTap={() => controller.openImagePicker()}
      />
    </>
  )
}
