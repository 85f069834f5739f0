import { observer } from 'mobx-react-lite'
import { find } from '@/core/registry'
import { SetupModeTile } from '@/ui/tiles/SetupModeTile'
import { SettingListPage, type SettingListLook } from '../setting-list/SettingListPage'
import type { ControlSetupModel } from './ControlSetupArguments'
import type { TimeSlot, TimeSlotListController } from './TimeSlotListController'
import { readDays } from './weekDays'

interface Props<T> extends SettingListLook {
  controller: TimeSlotListController<T & TimeSlot>
  /** The entries in display order. Defaults to the controller's list. */
  entries?: readonly T[]
  /** The page that creates and edits entries. */
  setup: '/addAlarmPage' | '/addClassPage' | '/addTrackingPage'
  /** Converts an entry into that page's argument. */
  setupOf: (entry: T) => ControlSetupModel
  linesOf: (entry: T) => { title?: string; subtitle?: string }
}

/** A list of settings with weekly time slots. */
export const TimeSlotListPage = observer(function TimeSlotListPage<
  T extends TimeSlot & { dayint?: string },
>(props: Props<T>) {
  const { controller, entries, setup, setupOf, linesOf, ...look } = props
  const open = async (model?: ControlSetupModel) => {
    const { imei } = controller
    await find('Navigator').open(setup, { imei, model })
    // Even a save without a response may have succeeded.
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
