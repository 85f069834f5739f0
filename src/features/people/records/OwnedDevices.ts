import { list, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const deviceFields = {
  deviceModel: text('DeviceModel'),
  deviceType: text('DeviceType'),
  imei: text('IMEI'),
  manufacture: text('Manufacture'),
  os: text('OS'),
  oSVersion: text('OSVersion'),
}

export const Device = record('Device', deviceFields)
export type Device = RecordOf<typeof deviceFields>

const fields = {
  devices: list(Device, 'Devices'),
  userToken: text('UserToken'),
}

/** The watches and phones of one account. */
export const OwnedDevices = record('OwnedDevices', fields)
export type OwnedDevices = RecordOf<typeof fields>

export function ownedWatch({ devices = [] }: OwnedDevices): Device | undefined {
  return devices.find(({ deviceType }) => deviceType?.toLowerCase() === 'watch')
}
