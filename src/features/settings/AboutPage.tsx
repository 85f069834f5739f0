import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { environment } from '@/platform/environment'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { Picture } from '@/ui/pictures/Picture'
import styles from './AboutPage.module.css'
import { GeneralTileWidget } from './GeneralTileWidget'
import { openPrivacyPolicy } from './openPrivacyPolicy'
import settings from './SettingsPage.module.css'

/** Shows the app's version, with links to its release notes, website and privacy policy. */
export const AboutPage = observer(function AboutPage() {
  const navigator = find('Navigator')
  const [version, setVersion] = useState('')
  useEffect(() => void find('PackageDetails').versionNumber.then(setVersion), [])
  return (
    <>
      <CustomAppBar title={t('about')} />
      <IonContent className={settings.page}>
        <div className={settings.sections}>
          <div className={styles.app}>
            <Picture name="logo" size={80} />
            <p>
              {t('app_version')} {version && <bdi>v{version}</bdi>}
            </p>
          </div>
          <div className={settings.card}>
            <GeneralTileWidget
              title={t('changelogs')}
              fontSize={16}
              hasDivider
              onTap={() => navigator.open('/changelogsDetailsPage')}
            />
            <GeneralTileWidget
              title={t('visit_website')}
              fontSize={16}
              hasDivider
              onTap={() => navigator.open('/webViewPage', environment('WEBSITE_URL'))}
            />
            <GeneralTileWidget
              title={t('privacy_policy')}
              fontSize={16}
              onTap={() => openPrivacyPolicy()}
            />
          </div>
        </div>
      </IonContent>
    </>
  )
})
