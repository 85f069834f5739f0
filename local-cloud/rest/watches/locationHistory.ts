import type { Child } from '../../family/people/Child'
import type { Setting } from '../../family/samples/settings'
import { placeCategories, type SmartPlace } from '../../family/samples/smartPlaces'
import type { LocalCloud } from '../../LocalCloud'
import { distance, toPoint, type Position } from '../../town/ground'
import { isWithin } from '../../watches/isWithin'
import type { Fields } from '../Fields'
import { seenChild } from '../reach'
import { refuse } from '../Refusal'
import { Reply, type Routes } from '../Routes'

export const locationHistory: Routes = {
  /** The days that have a location history, oldest first. */
  'GET /api/device/datelochistory': (request) => {
    const { query, cloud } = request
    const counts = new Map<string, number>()
    for (const { day } of wayOf(cloud, seenChild(request, query.text('usertoken')), query))
      counts.set(day, (counts.get(day) ?? 0) + 1)
    return [...counts].map(([day, count]) => ({
      list_date: `${day}T00:00:00Z`,
      loc_history: count,
    }))
  },

  'GET /api/device/acclochistory': (request) => {
    const { query, cloud } = request
    const child = seenChild(request, query.text('usertoken'))
    const selected = query.text('selecteddate')
    const { imei, devicetype } = deviceOf(child)
    const places = cloud.family.smartPlaces.filter(
      ({ owner, isviewable, watches }) =>
        watches.includes(imei) && (isviewable || owner === request.user.username),
    )
    const zones = cloud.family.settings.safezone.filter((zone) => zone.imei === imei)
    const way = wayOf(cloud, child, query).filter(({ day }) => day === selected)
    const inside = new Set(zones.filter((zone) => way[0] && isWithin(zone, way[0].sighting)))
    return way.map(({ sighting }, index) => {
      const { time, ...place } = sighting
      return {
        id: index + 1,
        imei,
        devicetype,
        ...place,
        timestamp: new Date(time * 1000).toISOString(),
        timestampunix: time,
        source: 'GPS',
        geolocationtag: places.filter((one) => isAt(one, sighting)).map((one) => tagOf(cloud, one)),
        ...zoneEvent(zones, inside, sighting),
      }
    })
  },

  /**
   * The request has only the correct position, not the device or the wrong position, so nothing can be
   * changed here.
   */
  'POST /api/device/manualgeoloc': ({ body }) => {
    if (!body.number('newlatitude') && !body.number('newlongitude'))
      throw refuse('Please choose a place')
    return new Reply('Thank you, the location has been corrected')
  },
}

/** The location history of the child's watch or, without a watch, of its phone. */
function wayOf({ family }: LocalCloud, child: Child, query: Fields) {
  const dayOf = daysIn(query)
  return (family.sightings.get(deviceOf(child).imei) ?? []).map((sighting) => ({
    sighting,
    day: dayOf(sighting.time),
  }))
}

/** Tells the day of a time in the user's time zone. */
export function daysIn(query: Fields): (time: number) => string {
  const hours = /^(-?\d\d):00$/.exec(query.text('timezone'))?.[1]
  if (!hours) throw refuse('"timezone" is no offset')
  return (time) => new Date((time + Number(hours) * 3600) * 1000).toISOString().slice(0, 10)
}

const deviceOf = ({ watches: [watch], phone }: Child) =>
  watch
    ? { imei: watch.imei, devicetype: 'WATCH' }
    : { imei: phone?.imei ?? '', devicetype: 'PHONE' }

/**
 * Up to this distance a watch counts as being at a place, since it is located on the street in front.
 */
const metresToDoor = 120

export function isAt({ latitude, longitude }: SmartPlace | Position, now: Position): boolean {
  const door = { latitude: Number(latitude), longitude: Number(longitude) }
  return distance(toPoint(door), toPoint(now)) < metresToDoor
}

function tagOf({ family }: LocalCloud, place: SmartPlace) {
  const { id, categoryid, locationlabel, latitude, longitude, address, owner, watches } = place
  return {
    id,
    categoryid,
    category: placeCategories.find(({ ID }) => ID === categoryid)?.category,
    icon: '',
    label: locationlabel,
    longitude,
    latitude,
    address,
    usertoken: family.named(owner).token,
    name: owner,
    macaddress: watches,
  }
}

const noZone = { id: 0, imei: '', label: '', longitude: 0, latitude: 0 }

/**
 * The safe zone that the child has entered or left here. Each location reports only one, so a second
 * one comes with the next location.
 */
function zoneEvent(zones: Setting[], inside: Set<Setting>, now: Position) {
  const zone = zones.find((one) => one.isactive && isWithin(one, now) !== inside.has(one))
  if (!zone) return { safezone: noZone, outofsafezone: false }
  const outofsafezone = inside.delete(zone)
  if (!outofsafezone) inside.add(zone)
  return { safezone: zone, outofsafezone }
}
