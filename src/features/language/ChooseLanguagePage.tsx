import { IonContent, IonIcon } from '@ionic/react'
import { arrowForward, chevronForward } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useArgument } from '@/ui/page/PageContext'
import { Picture } from '@/ui/pictures/Picture'
import styles from './ChooseLanguagePage.module.css'

declare module '@/core/routes' {
  interface RouteArguments {
    /** True when the general settings led here. */
    '/chooseLanguagePage': boolean | undefined
  }
}

/** The first page of somebody who isn't signed in. */
export const ChooseLanguagePage = observer(function ChooseLanguagePage() {
  const isFromSettings = useArgument<boolean | undefined>()
  const { selectedLanguage } = find('LanguagesController')
  const navigator = find('Navigator')

  const openList = () => (isFromSettings ? navigator.back() : navigator.open('/languagesPage'))
  const goOn = () =>
    isFromSettings ? navigator.backTo('/generalPage') : navigator.open('/signinPage')

  return (
    <IonContent>
      <main className={styles.page}>
        <Picture name="assets/images/Vu-Rov.png" className={styles.picture} />
        <h1>Choose your language</h1>
        <button className={styles.language} onClick={() => void openList()}>
          <span className={styles.key}>{selectedLanguage.key}</span>
          <span>{selectedLanguage.language}</span>
          <IonIcon icon={chevronForward} aria-hidden="true" className="points-on" />
        </button>
        <button className={styles.start} onClick={() => void goOn()}>
          {t('lets_get_started')}
          <IonIcon icon={arrowForward} aria-hidden="true" className="points-on" />
        </button>
      </main>
    </IonContent>
  )
})
