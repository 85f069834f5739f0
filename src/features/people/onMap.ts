import { isPlace, type LatLng } from '@/platform/map/LatLng'
import { isMyChild } from './isMyChild'
import { bindPhone, childWatch } from './records/childDevices'
import type { ChildModelListItem } from './records/ChildModelListItem'

/** The user's own children are on the map, and those whose location is shared with the user. */
export const isOnMap = (child: ChildModelListItem): boolean =>
  isMyChild(child) || child.islocsharing === true

/** A watch or phone with a marker on the map. */
export interface DevicePlace {
  /** The device's IMEI. */
  id: string
  isWatch: boolean
  position: LatLng
  child: ChildModelListItem
}

/** Positions of the child's watch and phone. Leaves out devices without a valid position. */
export function placesOf(child: ChildModelListItem): DevicePlace[] {
  return [
    { isWatch: true, device: childWatch(child) },
    { isWatch: false, device: child.phone },
  ].flatMap(({ isWatch, device }) => {
    if (!device?.imei || !isPlace(device)) return []
    const { imei: id, latitude, longitude } = device
    return [{ id, isWatch, position: { latitude, longitude }, child }]
  })
}

/**
 * Siblings may use one phone in turn, and the server lists it for each of them. Only the one who is signed
 * in has it now; the others aren't where the phone is.
 */
export function withOwnPhone(
  child: ChildModelListItem,
  siblings: readonly ChildModelListItem[],
): ChildModelListItem {
  const isPassedOn = siblings.some(
    (one) => one.isloggedin && one.token !== child.token && one.phone?.imei === child.phone?.imei,
  )
  return bindPhone(child) && !child.isloggedin && isPassedOn
    ? { ...child, phone: undefined }
    : child
}
