import { formatPattern } from '@/core/dates/datePattern'
import { momentOf } from '@/core/dates/momentOf'
import type { ChildModelListItem as Child } from '@/features/children/records/ChildModelListItem'
import type { FirestoreDeviceModel as State } from '@/features/location/records/FirestoreDeviceModel'

/** The child with what the watch's state document says. */
export function withWatchState(child: Child, id: string, state: State): Child {
  const [watch, ...others] = child.devices ?? []
  if (!watch) return child
  const isturnedoff = state.isturnedoff ?? false
  const locationTime = localTime(state)
  const locationAccuracy = state.locationaccuracy ?? 0
  const locationSource = state.locationsource ?? ''
  return {
    ...child,
    devices: [
      {
        ...watch,
        stateDocumentId: id,
        battery: isturnedoff ? 0 : (state.battery ?? watch.battery),
        latitude: state.latitude ?? watch.latitude,
        longitude: state.longitude ?? watch.longitude,
        address: state.address || watch.address,
        devicestatus: {
          ...watch.devicestatus,
          isturnedoff,
          ischarging: !isturnedoff && (state.ischarging ?? false),
        },
        locationTime,
        locationAccuracy,
        locationSource,
        locationSummary: `${locationSource} ${locationAccuracy} ${locationTime?.replace('T', ' ') ?? ''}`,
      },
      ...others,
    ],
  }
}

/** The child with what the phone's state document says; its address is found out by the caller. */
export function withPhoneState(child: Child, id: string, state: State): Child {
  const { phone } = child
  if (!phone) return child
  const { latitude, longitude } = state
  if (!latitude || !longitude) return withoutPlace(child, id)
  return {
    ...child,
    phone: {
      ...phone,
      stateDocumentId: id,
      latitude,
      longitude,
      battery: state.battery,
      locationAccuracy: state.locationaccuracy,
      locationTime: localTime(state),
    },
  }
}

/** The child whose device with this IMEI is nowhere to be found. */
export function withoutPlace(child: Child, imei: string): Child {
  const nowhere = { latitude: 0, longitude: 0 }
  const { devices, phone } = child
  return {
    ...child,
    devices: devices?.map((watch) => (watch.imei === imei ? { ...watch, ...nowhere } : watch)),
    phone: phone?.imei === imei ? { ...phone, ...nowhere } : phone,
  }
}

/** A device that has never told the time wasn't there in 1970 either. */
function localTime({ timestampunix }: State): string | undefined {
  const seconds = Number.parseInt(timestampunix ?? '', 10)
  const time = seconds ? momentOf(seconds * 1000) : undefined
  return time && formatPattern(time, "yyyy-MM-dd'T'HH:mm:ss", 'en')
}
