import { anyText, cutNumber } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  message: anyText('message'),
  receiverusername: anyText('receiverusername'),
  /** The child who called for help. */
  senderusername: anyText('senderusername'),
  longitude: cutNumber('longitude'),
  latitude: cutNumber('latitude'),
}

/** A child's call for help. */
export const SosEmergencyData = record('SosEmergencyData', fields)
export type SosEmergencyData = RecordOf<typeof fields>
