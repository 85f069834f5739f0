import { t } from '@/core/texts/translations'
import type { ChildModelListItem as Child } from './ChildModelListItem'
import type { Devices } from './Devices'

// Properties of a child's watch and phone, with defaults for missing values.

const esimModels = ['V7', 'Q8+']

export const childWatch = ({ devices }: Child): Devices | undefined => devices?.[0]
export const bindWatch = (child: Child): boolean => childWatch(child) !== undefined
export const bindPhone = ({ phone }: Child): boolean => Boolean(phone?.imei)
export const esimDevice = (child: Child): boolean => esimModels.includes(childWatchModel(child))
/** The watch that can have a data plan. It may not be the first one. */
export const esimWatch = ({ devices }: Child): Devices | undefined =>
  devices?.find(({ devicemodel = '' }) => esimModels.includes(devicemodel))

export const childWatchImei = (child: Child): string => childWatch(child)?.imei ?? ''
export const childWatchModel = (child: Child): string => childWatch(child)?.devicemodel ?? ''
export const childWatchPhone = (child: Child): string =>
  childWatch(child)?.phonenumber || t('setup_')
export const childWatchLatitude = (child: Child): number => childWatch(child)?.latitude ?? 0
export const childWatchLongitude = (child: Child): number => childWatch(child)?.longitude ?? 0

export const childPhoneImei = ({ phone }: Child): string => phone?.imei ?? ''
export const childPhoneModel = ({ phone }: Child): string => phone?.devicemodel ?? ''
export const childPhonePhone = ({ phone }: Child): string => phone?.phoneNumber || t('setup_')

/** Text for the number of the child's devices of all kinds. */
export function devicesBindDisplay(child: Child): string {
  const count =
    (child.zubDevices?.length ?? 0) + Number(bindWatch(child)) + Number(bindPhone(child))
  if (count === 0) return t('no_device')
  return count === 1 ? t('one_device') : t('many_devices', { '@%': count })
}
