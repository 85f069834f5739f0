import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { Button } from '@/ui/form/Button'
import { IonContent } from '@/ui/ionic/IonContent'
import { useArgument } from '@/ui/page/PageContext'
import { Drawing } from '@/ui/pictures/Drawing'
import styles from './ChooseLanguagePage.module.css'

declare module '@/core/routes' {
  interface RouteArguments {
    /** True if it was opened from the general settings. */
    '/chooseLanguagePage': boolean | undefined
  }
}

/** The first page for users who aren't signed in. */
export const ChooseLanguagePage = observer(function ChooseLanguagePage() {
  const isFromSettings = useArgument('/chooseLanguagePage')
  const { selectedLanguage } = find('LanguagesController')
  const navigator = find('Navigator')

  const openList = () => (isFromSettings ? navigator.back() : navigator.open('/languagesPage'))
  const goOn = () =>
    isFromSettings ? navigator.backTo('/generalPage') : navigator.open('/signinPage')

  return (
    <IonContent>
      <div className={styles.page}>
        <Drawing name="assets/images/Vu-Rov.png" className={styles.picture} />
        <h1>Choose your language</h1>
        <Button className={styles.language} onClick={() => openList()}>
          <span className={styles.key}>{selectedLanguage.key}</span>
          <span>{selectedLanguage.language}</span>
          <Arrow />
        </Button>
        <Button className={styles.start} onClick={() => goOn()}>
          {t('lets_get_started')}
          <Arrow />
        </Button>
      </div>
    </IonContent>
  )
})

/** Drawn here, so that the first page needn't load the app's icons. */
function Arrow() {
  return (
    <svg viewBox="0 0 24 24" width="18" className="points-on" aria-hidden="true">
      <path d="m9 5 7 7-7 7" fill="none" stroke="currentColor" strokeWidth="2.5" />
    </svg>
  )
}
