import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { useArgument } from '@/ui/page/PageContext'
import { slotLines, slotSetup } from '../time-slots/slotLines'
import { TimeSlotListPage } from '../time-slots/TimeSlotListPage'
import { TrackingModeController } from './TrackingModeController'

declare module '@/core/routes' {
  interface RouteArguments {
    /** The IMEI of the watch. */
    '/trackingModePage': string
  }
}

export const TrackingModePage = observer(function TrackingModePage() {
  const imei = useArgument('/trackingModePage')
  const controller = useController(() => new TrackingModeController(imei))
  const storage = find('LocalStorage')
  return (
    <TimeSlotListPage
      title={t('tracking_mode')}
      empty={{ image: 'empty-tracking-mode', message: t('no_tracking_mode_yet') }}
      tutorial={{
        text: t('click_to_add_a_new_gps_update_frequency'),
        wasShown: storage.tutorialTrackingMode,
        remember: () => storage.setTutorialTrackingMode(),
      }}
      controller={controller}
      setup="/addTrackingPage"
      linesOf={slotLines}
      setupOf={slotSetup}
    />
  )
})
