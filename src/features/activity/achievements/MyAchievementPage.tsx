import { close } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { formatNumber } from '@/core/formatNumber'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { Button } from '@/ui/form/Button'
import { IonContent } from '@/ui/ionic/IonContent'
import { Icon } from '@/ui/pictures/Icon'
import { figureOf } from '../steps/figures'
import { achievementsOf } from './achievementsOf'
import { Badge } from './Badge'
import styles from './MyAchievementPage.module.css'

/** All badges, with those not yet earned veiled. Uses the steps of the activity page below it. */
export const MyAchievementPage = observer(function MyAchievementPage() {
  const [steps] = useState(() => find('StepsTopController'))
  const achievements = achievementsOf(steps)
  return (
    <IonContent className={styles.page}>
      <header className={styles.header}>
        <Button
          className="icon-button"
          aria-label={t('close')}
          onClick={() => find('Navigator').back()}
        >
          <Icon icon={close} />
        </Button>
        <h1>{t('my_achievement')}</h1>
      </header>
      {achievements.map(({ title, value, unitOf, tiers }) => (
        <section key={title} className={styles.card}>
          <header>
            <h2>{title}</h2>
            <span>
              {figureOf(value)} {unitOf(value)}
            </span>
          </header>
          <ul className={styles.badges}>
            {tiers.map(({ kind, tier, threshold }) => (
              <li key={tier} className={threshold > (value ?? 0) ? styles.toCome : undefined}>
                <Badge kind={kind} tier={tier} />
                <span>
                  {formatNumber(threshold)} {unitOf(threshold)}
                </span>
              </li>
            ))}
          </ul>
        </section>
      ))}
    </IonContent>
  )
})
