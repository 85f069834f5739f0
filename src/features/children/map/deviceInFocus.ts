import { momentOf } from '@/core/dates/momentOf'
import { findIfPresent } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { childWatch } from '@/features/children/records/childDevices'
import type { ChildModelListItem } from '@/features/children/records/ChildModelListItem'
import { isPlace } from '@/platform/map/LatLng'

/** Metres up to which a position is good. */
const GOOD_ACCURACY = 100
/** By so many milliseconds, without anybody noticing. */
const CLOCKS_DIFFER = 5 * 60_000

/** What the app says about the device of a child that the map follows: the watch, or the phone. */
export function deviceInFocus(child: ChildModelListItem) {
  const { phone, watchInFocus } = child
  const watch = watchInFocus ? childWatch(child) : undefined
  const device = watchInFocus ? watch : phone
  const isLocAccStable = (device?.locationAccuracy ?? 0) <= GOOD_ACCURACY
  const accuracy = isLocAccStable
    ? t('accuracy_within', {
        '@%': GOOD_ACCURACY,
        '@source': watchInFocus ? (watch?.locationSource ?? '') : 'GPS',
      })
    : t('location_acc_low')
  // Of a place that the device has lost, the last address and its time remain.
  const noPlace = device?.address ? '' : t('location_unknown')
  return {
    childImei: device?.imei ?? '',
    childPhone: (watchInFocus ? watch?.phonenumber : phone?.phoneNumber) ?? '',
    childLocDate: ifPast(momentOfPlace(device?.imei) ?? device?.locationTime ?? ''),
    childAddress: device?.address ?? '',
    childBattery: Math.round(device?.battery ?? 0),
    watchModel: watch?.devicemodel,
    /** Only a watch tells whether it is off. */
    isTurnedOff: watch?.devicestatus?.isturnedoff ?? false,
    isCharging: watch?.devicestatus?.ischarging ?? false,
    isLocAccStable,
    locationAccuracyText: device && isPlace(device) ? accuracy : noPlace,
  }
}

/** Also where the phone's clock or its time zone was another one then. */
function momentOfPlace(imei = ''): string | undefined {
  const seconds = findIfPresent('PlaceTimes')?.get(imei)
  return seconds ? momentOf(seconds * 1000)?.toISOString() : undefined
}

/** A clock that is ahead would say of an old place that the child is there just now. */
function ifPast(moment: string): string {
  const now = findIfPresent('NetworkTime')?.now() ?? Date.now()
  return Date.parse(moment) > now + CLOCKS_DIFFER ? '' : moment
}

export type DeviceInFocus = ReturnType<typeof deviceInFocus>
