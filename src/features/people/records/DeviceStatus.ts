import { flag, integer } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  id: integer('id', 0),
  ischarging: flag('ischarging', 1),
  isturnedoff: flag('isturnedoff', 2),
  isturnedon: flag('isturnedon', 3),
  islowbatt: flag('islowbatt', 4),
}

/** Whether a watch is on, charging or nearly empty. */
export const DeviceStatus = record('DeviceStatus', fields, 16)
export type DeviceStatus = RecordOf<typeof fields>
