import type { ChildModelListItem } from '../records/ChildModelListItem'
import type { Devices } from '../records/Devices'
import type { Phone } from '../records/Phone'

/** Fields that come from the watch's state document, which is newer than the server's list. */
const ofWatch = [
  'latitude',
  'longitude',
  'address',
  'battery',
  'devicestatus',
  'stateDocumentId',
  'locationSummary',
  'locationSource',
  'locationTime',
  'locationAccuracy',
] as const satisfies (keyof Devices)[]

const ofPhone = [
  'latitude',
  'longitude',
  'address',
  'battery',
  'stateDocumentId',
  'locationTime',
  'locationAccuracy',
] as const satisfies (keyof Phone)[]

/**
 * Adds to the server's list what only this phone knows: the latest state of each device, the selection
 * on the map and the user documents.
 */
export function keepPlaces(
  fresh: readonly ChildModelListItem[],
  known: readonly ChildModelListItem[],
): ChildModelListItem[] {
  return fresh.map((child) => {
    const before = known.find(({ token }) => token !== undefined && token === child.token)
    if (!before) return child
    const { watchInFocus, selected, userDocument, phone } = before
    return {
      ...child,
      watchInFocus,
      selected,
      userDocument,
      devices: child.devices?.map((watch) =>
        withKnown(
          watch,
          before.devices?.find(({ imei }) => imei === watch.imei),
          ofWatch,
        ),
      ),
      phone: child.phone && withKnown(child.phone, phone, ofPhone),
    }
  })
}

function withKnown<D extends Devices | Phone>(
  device: D,
  known: D | undefined,
  names: readonly (keyof D)[],
): D {
  if (!known?.stateDocumentId || known.imei !== device.imei) return device
  return { ...device, ...Object.fromEntries(names.map((name) => [name, known[name]])) }
}
