import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '@/core/texts/translations'
import { DialogUtils } from '@/ui/dialogs/DialogUtils'
import { ControlTile } from '@/ui/tiles/ControlTile'
import { HeartRateController } from './HeartRateController'

const LOWEST = 50
const HIGHEST = 199
const options = Array.from({ length: HIGHEST - LOWEST + 1 }, (_, place) => ({
  id: LOWEST + place,
  label: String(LOWEST + place),
}))

/** The settings for the heart rate alert. */
export const HeartRatePage = observer(function HeartRatePage({ token }: { token: string }) {
  const [controller] = useState(() => new HeartRateController(token))
  const { maxheartrate = 0, heartratealert = false } = controller.watch ?? {}
  const choose = async () => {
    const title = t('maximum_heart_rate')
    const chosen = await DialogUtils.showPicker(title, options, { id: maxheartrate })
    if (chosen) await controller.updateMaxHeartRate(chosen.id)
  }
  return (
    <>
      <ControlTile
        icon="heart rate notification"
        title={t('high_heart_rate_alert')}
        value={heartratealert}
        onToggle={(next) => controller.updateHeartRateAlert(next)}
      />
      <ControlTile
        icon="heart rate"
        title={t('maximum_heart_rate')}
        trailing={`${maxheartrate}${t('bpm')}`}
        onTap={choose}
      />
    </>
  )
})
