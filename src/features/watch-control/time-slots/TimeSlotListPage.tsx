import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { SetupModeTile } from '@/ui/tiles/SetupModeTile'
import { SettingListPage, type SettingListLook } from '../setting-list/SettingListPage'
import type { ControlSetupModel } from './ControlSetupArguments'
import type { TimeSlot, TimeSlotListController } from './TimeSlotListController'
import { readDays } from './weekDays'

interface Props<T> extends SettingListLook {
  controller: TimeSlotListController<T & TimeSlot>
  /** In the order in which they are shown. */
  entries?: readonly T[]
  /** The page on which an entry is made or changed. */
  setup: '/addAlarmPage' | '/addClassPage' | '/addTrackingPage'
  /** An entry as that page takes it. */
  setupOf: (entry: T) => ControlSetupModel
  linesOf: (entry: T) => { title?: string; subtitle?: string }
}

/** A list of what a watch does at set times of the week. */
export const TimeSlotListPage = observer(function TimeSlotListPage<
  T extends TimeSlot & { dayint?: string },
>(props: Props<T>) {
  const { controller, entries, setup, setupOf, linesOf, ...look } = props
  const open = async (model?: ControlSetupModel) => {
    const { imei } = controller
    await find('Navigator').open(setup, { imei, model })
    // Also what had no answer there may have come to something.
    await controller.reload()
  }
  return (
    <SettingListPage
      {...look}
      controller={controller}
      entries={entries ?? controller.list}
      onAdd={() => open()}
    >
      {(entry) => (
        <SetupModeTile
          {...linesOf(entry)}
          days={readDays(entry.dayint)}
          isActive={entry.isactive ?? false}
          onToggle={(next) => controller.toggleActive(entry, next)}
          onDelete={() => controller.deleteTile(entry)}
          onTap={() => open(setupOf(entry))}
        />
      )}
    </SettingListPage>
  )
})
