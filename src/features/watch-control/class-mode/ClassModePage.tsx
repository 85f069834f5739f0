import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { useArgument } from '@/ui/page/PageContext'
import { slotLines, slotSetup } from '../time-slots/slotLines'
import { TimeSlotListPage } from '../time-slots/TimeSlotListPage'
import { ClassModeController } from './ClassModeController'

declare module '@/core/routes' {
  interface RouteArguments {
    /** The IMEI of the watch. */
    '/classModePage': string
  }
}

export const ClassModePage = observer(function ClassModePage() {
  const imei = useArgument('/classModePage')
  const controller = useController(() => new ClassModeController(imei))
  const storage = find('LocalStorage')
  return (
    <TimeSlotListPage
      title={t('class_mode')}
      empty={{ image: 'empty-class-mode', message: t('no_class_mode_yet') }}
      tutorial={{
        text: t('click_to_add_a_new_class_mode_period'),
        wasShown: storage.tutorialClassMode,
        remember: () => storage.setTutorialClassMode(),
      }}
      controller={controller}
      setup="/addClassPage"
      linesOf={slotLines}
      setupOf={slotSetup}
    />
  )
})
