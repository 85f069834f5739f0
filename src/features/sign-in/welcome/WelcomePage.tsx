import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { find } from '@/core/registry'
import { inOwnOrder } from '@/core/texts/inOwnOrder'
import { t } from '@/core/texts/translations'
import { openImagePicker } from '@/features/moments/composer/openImagePicker'
import { IonContent } from '@/ui/ionic/IonContent'
import { PageView } from '@/ui/lists/PageView'
import { useArgument, useBackButton } from '@/ui/page/PageContext'
import { OnboardingPage } from './OnboardingPage'
import styles from './WelcomePage.module.css'

declare module '@/core/routes' {
  interface RouteArguments {
    /** The new user's name. */
    '/welcomePage': string
  }
}

const stay = () => false

/** Welcomes a new user and shows where to start. */
export const WelcomePage = observer(function WelcomePage() {
  const name = useArgument('/welcomePage')
  const [currentPage, setCurrentPage] = useState(0)
  useBackButton(stay)
  const pages = [
    {
      title: name ? t('hi_user', { '{user}': inOwnOrder(name) }) : t('welcome'),
      description: t('onboarding_1_desc'),
      image: 'onboarding-1',
    },
    {
      title: t('onboarding_2_title'),
      description: t('onboarding_2_desc'),
      image: 'onboarding-2',
      onTap: () => find('Navigator').open('/registerChildPage'),
    },
    {
      title: t('onboarding_3_title'),
      description: t('onboarding_3_desc'),
      image: 'onboarding-3',
      onTap: () => find('Navigator').open('/addFriendsPage'),
    },
    {
      title: t('onboarding_4_title'),
      description: t('onboarding_4_desc'),
      image: 'onboarding-4',
      onTap: openImagePicker,
    },
  ] as const
  return (
    <IonContent scrollY={false} className="whole">
      <PageView
        className={styles.pages}
        pages={pages.map((page) => (
          <OnboardingPage key={page.image} {...page} currentPage={currentPage} />
        ))}
        index={currentPage}
        onChange={setCurrentPage}
      />
    </IonContent>
  )
})
