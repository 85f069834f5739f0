import { checkmarkCircle, ellipseOutline } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { nameOfCountry } from '@/features/phone-numbers/nameOfCountry'
import { Button } from '@/ui/form/Button'
import { CustomButton } from '@/ui/form/CustomButton'
import { CustomTextField } from '@/ui/form/CustomTextField'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { Icon } from '@/ui/pictures/Icon'
import { LoadFileImage } from '@/ui/pictures/LoadFileImage'
import { GuideTile } from '@/ui/tiles/GuideTile'
import styles from './ImeiResultPage.module.css'

/** Shows the IMEI that was read from the screenshot. The user compares, corrects and submits it. */
export const ImeiResultPage = observer(function ImeiResultPage() {
  const [controller] = useState(() => find('LinkDeviceController'))
  const { imei, isEditing, isConfirmed, country, deviceModel, screenshot } = controller
  const canSubmit = isConfirmed && country.selectedCountry !== undefined
  return (
    <>
      <CustomAppBar title={t('submit_imei_number')} />
      <IonContent>
        <div className={styles.page}>
          <div className={styles.screenshot}>
            {screenshot && <LoadFileImage file={screenshot} style={{ width: '100%' }} />}
          </div>
          <span className={styles.label}>{t('IMEI_NUMBER')}</span>
          {isEditing ? (
            <CustomTextField
              controller={imei}
              label={t('IMEI_NUMBER')}
              type="tel"
              autoFocus
              isCentered
              onDone={() => controller.toggleEditing()}
            />
          ) : (
            <bdi className={styles.number}>{imei.text}</bdi>
          )}
          <Button className={styles.link} onClick={() => controller.toggleEditing()}>
            {t(isEditing ? 'done' : 'edit')}
          </Button>
          <GuideTile
            title={
              country.selectedCountry
                ? nameOfCountry(country.selectedCountry)
                : t('please_choose_your_country')
            }
            onTap={() => country.chooseCountry()}
          />
          <GuideTile
            title={deviceModel?.label ?? t('zorvan_nubo_model')}
            onTap={() => controller.chooseDeviceModel()}
          />
          <Button
            role="checkbox"
            aria-checked={isConfirmed}
            className={styles.confirm}
            onClick={() => controller.confirm()}
          >
            <Icon icon={isConfirmed ? checkmarkCircle : ellipseOutline} />
            {t('the_imei_number_is_correct')}
          </Button>
          <CustomButton isWide onClick={canSubmit ? () => controller.submitImei() : undefined}>
            {t('submit')}
          </CustomButton>
          <CustomButton look="plain" onClick={() => find('Navigator').back()}>
            {t('cancel')}
          </CustomButton>
        </div>
      </IonContent>
    </>
  )
})
