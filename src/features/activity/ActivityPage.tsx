import { observer } from 'mobx-react-lite'
import { useState, type ReactNode } from 'react'
import { dateOnly } from '@/core/dates/DateTimeX'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { IonContent } from '@/ui/ionic/IonContent'
import { PageView } from '@/ui/lists/PageView'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useArgument } from '@/ui/page/PageContext'
import { useHasAppeared } from '@/ui/page/useHasAppeared'
import { OfflineBanner } from '@/ui/states/OfflineBanner'
import { useTimely } from '@/ui/tiles/useTimely'
import { AchievementPage } from './achievements/AchievementPage'
import styles from './ActivityPage.module.css'
import { HeartChartPage } from './heart-rate/HeartChartPage'
import { HeartRatePage } from './heart-rate/HeartRatePage'
import { HeartTopController } from './heart-rate/HeartTopController'
import { StepChartPage } from './steps/StepChartPage'
import { StepsTopController } from './steps/StepsTopController'

/** Watch models that don't measure the heart rate. */
const ONLY_STEPS = ['v5', 'v5l']

/** Steps and heart rate of a child. Starts again after midnight, so "today" stays right. */
export function ActivityPage() {
  return <Activity key={useTimely(() => dateOnly(new Date()))} />
}

const Activity = observer(function Activity() {
  const { imei = '', token = '', weight = '', watchModel = '' } = useArgument('/activityPage') ?? {}
  const steps = useController(() => new StepsTopController(imei), 'StepsTopController')
  const heart = useController(() => new HeartTopController(imei))
  const [tab, setTab] = useState(0)
  const hasHeartRate = !ONLY_STEPS.includes(watchModel.toLowerCase())
  const hasAppeared = useHasAppeared()
  const sideBySide = (ofSteps: ReactNode, ofHeart: ReactNode) => (
    <div>
      <PageView
        pages={hasHeartRate ? [ofSteps, hasAppeared && ofHeart] : [ofSteps]}
        index={tab}
        onChange={setTab}
        isLocked
      />
    </div>
  )
  return (
    <>
      <CustomAppBar title={t('activity')} />
      <IonContent>
        <OfflineBanner />
        {sideBySide(<StepChartPage controller={steps} />, <HeartChartPage controller={heart} />)}
        {hasHeartRate && (
          <div className={styles.tabs} role="tablist">
            {[t('activity'), t('heart_rate')].map((name, index) => (
              <button
                key={name}
                type="button"
                role="tab"
                aria-selected={index === tab}
                onClick={() => setTab(index)}
              >
                {name}
              </button>
            ))}
          </div>
        )}
        {sideBySide(
          <AchievementPage steps={steps} weight={weight} />,
          <HeartRatePage token={token} />,
        )}
      </IonContent>
    </>
  )
})
