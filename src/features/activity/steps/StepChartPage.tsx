import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { ActivityBasePage } from '../ActivityBasePage'
import { FailedChart } from '../charts/FailedChart'
import { FlBarChart } from '../charts/FlBarChart'
import { PeriodPicker } from '../charts/PeriodPicker'
import { ProgressRing } from '../charts/ProgressRing'
import { Button } from '@/ui/form/Button'
import { figureOf, progressOf } from './figures'
import { setGoal } from './setGoal'
import styles from './StepChartPage.module.css'
import type { StepsTopController } from './StepsTopController'

interface Props {
  controller: StepsTopController
}

/** Today's steps compared with the goal, and the steps of the last weeks. */
export function StepChartPage({ controller }: Props) {
  return (
    <ActivityBasePage
      color="var(--accent-light)"
      views={[
        { icon: 'chart-1', label: t('today'), page: <StepCircularPage controller={controller} /> },
        { icon: 'chart-2', label: t('this_week'), page: <StepBarPage controller={controller} /> },
      ]}
    />
  )
}

const StepCircularPage = observer(function StepCircularPage({ controller }: Props) {
  const { todaySteps, stepsGoal } = controller
  return (
    <ProgressRing
      progress={progressOf(todaySteps, stepsGoal)}
      color="var(--accent-light)"
      rest="var(--good)"
    >
      <span>{t('today')}</span>
      <strong className={styles.steps}>{figureOf(todaySteps)}</strong>
      <span>{t('steps')}</span>
      <Button onClick={() => setGoal(controller)}>
        {t('goal')}: {figureOf(stepsGoal)}
      </Button>
    </ProgressRing>
  )
})

const StepBarPage = observer(function StepBarPage({ controller }: Props) {
  const { weekIndex, weeks, dailySteps, displayDate, hasFailed } = controller
  const show = (index: number) =>
    index >= 0 && index < weeks.length ? () => controller.showWeek(index) : undefined
  return (
    <div className={styles.week}>
      <PeriodPicker
        name={displayDate}
        onOlder={show(weekIndex + 1)}
        onNewer={show(weekIndex - 1)}
      />
      {hasFailed ? (
        <FailedChart height={168} onTryAgain={() => controller.getStepsData()} />
      ) : (
        <FlBarChart values={dailySteps} />
      )}
    </div>
  )
})
