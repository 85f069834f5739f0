import type { Setting } from '../family/samples/settings'
import type { Watch } from '../family/people/Watch'
import type { LocalCloud } from '../LocalCloud'
import { notify } from '../rest/app/notifications'
import type { Position } from '../town/ground'
import { isWithin } from './isWithin'

/** Notifies the parents when a watch has left a safe zone that is active now. */
export function tellOfZonesLeft(cloud: LocalCloud, watch: Watch, before: Position): void {
  const { children, settings } = cloud.family
  const child = children.find(({ watches }) => watches.includes(watch))
  const left = settings.safezone.filter(
    (zone) =>
      zone.imei === watch.imei &&
      holdsAt(zone, new Date()) &&
      isWithin(zone, before) &&
      !isWithin(zone, watch),
  )
  const { latitude, longitude } = watch
  for (const { label } of left)
    for (const parent of child?.parents ?? [])
      notify(cloud, {
        kind: 'safeZone',
        from: child!.username,
        to: parent,
        message: `${child!.name} has left ${label}`,
        place: { latitude, longitude },
      })
}

/** Whether a zone is active. If its end is earlier than its start, it lasts past midnight. */
export function holdsAt(zone: Setting, now: Date): boolean {
  const { isactive, dayint, fromhour, fromminute, tohour, tominute } = zone
  const minute = now.getHours() * 60 + now.getMinutes()
  const from = Number(fromhour) * 60 + Number(fromminute)
  const to = Number(tohour) * 60 + Number(tominute)
  const isTime = from <= to ? minute >= from && minute <= to : minute >= from || minute <= to
  return isactive === true && isTime && String(dayint).split(',').includes(String(now.getDay()))
}
