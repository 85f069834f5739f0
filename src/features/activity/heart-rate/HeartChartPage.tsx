import { heart } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { dateOnly } from '@/core/dates/DateTimeX'
import { t } from '@/core/texts/translations'
import { haptics } from '@/platform/device/haptics'
import { DialogUtils } from '@/ui/dialogs/DialogUtils'
import { Icon } from '@/ui/pictures/Icon'
import { ViewStateBusyWidget } from '@/ui/states/ViewStateBusyWidget'
import { ActivityBasePage } from '../ActivityBasePage'
import { FailedChart } from '../charts/FailedChart'
import { FlLineChart } from '../charts/FlLineChart'
import { PeriodPicker } from '../charts/PeriodPicker'
import { ProgressRing } from '../charts/ProgressRing'
import styles from './HeartChartPage.module.css'
import type { HeartTopController } from './HeartTopController'

interface Props {
  controller: HeartTopController
}

/** The current heart rate, and the readings of one day. */
export function HeartChartPage({ controller }: Props) {
  return (
    <ActivityBasePage
      color="var(--alarm)"
      views={[
        {
          icon: 'chart-3',
          label: t('heart_rate'),
          page: <HeartCircularPage controller={controller} />,
        },
        { icon: 'chart-4', label: t('history'), page: <HeartLinePage controller={controller} /> },
      ]}
    />
  )
}

const HeartCircularPage = observer(function HeartCircularPage({ controller }: Props) {
  const { bpm, isDetecting } = controller
  const measure = () => {
    haptics.heavy()
    void controller.detectHeartRate()
  }
  return (
    <ProgressRing progress={1} color="var(--alarm)">
      <span className={styles.heart}>
        <Icon icon={heart} className={isDetecting ? styles.beating : ''} />
      </span>
      <strong className={styles.bpm} role="status">
        {bpm || <span className={styles.unknown} />}
      </strong>
      <span className={styles.unit}>{t('bpm')}</span>
      <button type="button" aria-busy={isDetecting} onClick={measure}>
        {t(isDetecting ? 'detecting' : 'detect_now')}
      </button>
    </ProgressRing>
  )
})

const HeartLinePage = observer(function HeartLinePage({ controller }: Props) {
  const { displayDate, dateIndex, days, selectedDate, points, hasFailed } = controller
  const choose = async () => {
    const initialDate = dateOnly(selectedDate)
    const day = await DialogUtils.showDatePickerDialog(t('choose_a_day'), {
      dob: true,
      initialDate,
    })
    if (day) controller.showDay(new Date(`${day}T00:00`))
  }
  return (
    <div className={styles.day}>
      <PeriodPicker
        name={displayDate}
        onOlder={dateIndex < days.length - 1 ? () => controller.updateDateIndex(true) : undefined}
        onNewer={dateIndex > 0 ? () => controller.updateDateIndex(false) : undefined}
        onChoose={choose}
      />
      {hasFailed ? (
        <FailedChart height={206} onTryAgain={() => controller.getHeartLineData()} />
      ) : points ? (
        <FlLineChart points={points} />
      ) : (
        <ViewStateBusyWidget />
      )}
    </div>
  )
})
