import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { useController } from '@/ui/controllers/useController'
import { useArgument } from '@/ui/page/PageContext'
import { displayTime, timeOfDay } from '../time-slots/timeOfDay'
import { TimeSlotListPage } from '../time-slots/TimeSlotListPage'
import { AlarmController } from './AlarmController'
import { inOrderOfRinging } from './inOrderOfRinging'

declare module '@/core/routes' {
  interface RouteArguments {
    /** The IMEI of the watch. */
    '/alarmPage': string
  }
}

export const AlarmPage = observer(function AlarmPage() {
  const imei = useArgument('/alarmPage')
  const controller = useController(() => new AlarmController(imei))
  const storage = find('LocalStorage')
  return (
    <TimeSlotListPage
      title={t('alarm')}
      empty={{ image: 'empty-alarm', message: t('no_alarm_yet') }}
      tutorial={{
        text: t('click_to_add_a_new_alarm'),
        wasShown: storage.tutorialAlarm,
        remember: () => storage.setTutorialAlarm(),
      }}
      controller={controller}
      entries={inOrderOfRinging(controller.list)}
      setup="/addAlarmPage"
      linesOf={({ hour, minute, label }) => ({
        title: displayTime(timeOfDay(hour, minute)),
        subtitle: label,
      })}
      setupOf={({ id, label, hour, minute, dayint, voicealarm, displaytitle, ringtone }) => ({
        id,
        label,
        fromHour: hour,
        fromMinute: minute,
        days: dayint,
        voiceAlarm: voicealarm,
        displayTitle: displaytitle,
        ringtone,
      })}
    />
  )
})
