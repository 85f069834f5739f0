import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { IonContent } from '@/ui/ionic/IonContent'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { ViewByState } from '@/ui/states/ViewByState'
import settings from '../SettingsPage.module.css'
import styles from './ChangelogsDetailPage.module.css'
import { ReleaseNotes } from './ReleaseNotes'

/** The notes of the installed release. */
export const ChangelogsDetailPage = observer(function ChangelogsDetailPage() {
  const controller = find('ChangelogController')
  useEffect(() => void controller.initData(), [controller])
  return (
    <>
      <CustomAppBar title={t('changelogs')} />
      <IonContent className={settings.page}>
        <ViewByState controller={controller}>
          {() =>
            controller.mobileAppVersion && (
              <div className={settings.sections}>
                <div className={`${settings.card} ${styles.card}`}>
                  <ReleaseNotes release={controller.mobileAppVersion} />
                </div>
              </div>
            )
          }
        </ViewByState>
      </IonContent>
    </>
  )
})
