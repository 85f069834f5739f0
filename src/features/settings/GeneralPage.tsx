import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { GeneralTileWidget } from './GeneralTileWidget'
import styles from './SettingsPage.module.css'

/** Settings for the whole app on this phone. */
export const GeneralPage = observer(function GeneralPage() {
  const navigator = find('Navigator')
  return (
    <>
      <CustomAppBar title={t('general')} />
      <IonContent className={styles.page}>
        <div className={styles.sections}>
          <div className={styles.card}>
            {find('RemoteConfig').getBool('showQMControls') && (
              <GeneralTileWidget
                title={t('quiro_feed')}
                fontSize={17}
                hasDivider
                onTap={() => navigator.open('/quiroFeedPage')}
              />
            )}
            <GeneralTileWidget
              title={t('languages_')}
              fontSize={17}
              hasDivider
              onTap={() => navigator.open('/languagesPage', true)}
            />
            <GeneralTileWidget
              title={t('date_time')}
              fontSize={17}
              onTap={() => navigator.open('/dateTimePage')}
            />
          </div>
          <div className={styles.card}>
            <GeneralTileWidget
              title={t('permissions')}
              fontSize={17}
              hasDivider
              onTap={() => navigator.open('/permissionsPage')}
            />
            <GeneralTileWidget
              title={t('about')}
              fontSize={16}
              onTap={() => navigator.open('/aboutPage')}
            />
          </div>
        </div>
      </IonContent>
    </>
  )
})
