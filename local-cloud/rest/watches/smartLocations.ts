import { placeCategories, type SmartPlace } from '../../family/samples/smartPlaces'
import { places } from '../../town/places'
import { spokenFor } from '../accounts'
import { refuse } from '../Refusal'
import { Reply, type Routes, type SignedInRequest } from '../Routes'
import { daysIn, isAt } from './locationHistory'

export const smartLocations: Routes = {
  'GET /api/device/geocategory': () => placeCategories,

  'GET /api/device/geotagging': (request) => {
    const { username } = spokenFor(request, request.query.text('usertoken'))
    return request.cloud.family.smartPlaces
      .filter(({ owner }) => owner === username)
      .map((place) => placeRecord(request, place))
  },

  'POST /api/device/geotagging': (request) => {
    const { family } = request.cloud
    const id = Math.max(0, ...family.smartPlaces.map((place) => place.id)) + 1
    family.smartPlaces.push({ id, ...placeIn(request) })
    return new Reply('The place has been saved')
  },

  'PUT /api/device/geotagging': (request) => {
    Object.assign(ownPlace(request, request.body.number('id')), placeIn(request))
    return new Reply('The place has been saved')
  },

  'DELETE /api/device/geotagging': (request) => {
    const place = ownPlace(request, request.query.number('tagid'))
    const { family } = request.cloud
    family.smartPlaces = family.smartPlaces.filter((one) => one !== place)
    return new Reply('The place has been deleted')
  },

  'GET /api/device/turnsmartloc': ({ user, cloud }) =>
    !cloud.family.withoutSmartPlaces.has(user.username),

  /** Turns smart locations off if they are on, and on if they are off. */
  'POST /api/device/turnsmartloc': ({ user, cloud }) => {
    const { withoutSmartPlaces } = cloud.family
    if (!withoutSmartPlaces.delete(user.username)) withoutSmartPlaces.add(user.username)
  },

  /** The town's places that the children's watches were near on that day. */
  'GET /api/device/kidsfrequentloc': ({ user, query, cloud: { family } }) => {
    const day = query.text('selecteddate')
    const dayOf = daysIn(query)
    return family
      .childrenOf(user)
      .flatMap(({ name, watches }) => watches.map(({ imei }) => ({ name, imei })))
      .flatMap(({ name, imei }) => {
        const way = (family.sightings.get(imei) ?? []).filter(({ time }) => dayOf(time) === day)
        return Object.values(places).flatMap((place) => {
          const near = way.filter((one) => isAt(place, one))
          const last = near.at(-1)
          // After half an hour without a location near the place, it is a new visit.
          const visits = near.filter(
            ({ time }, index) => time - (near[index - 1]?.time ?? 0) > 1800,
          )
          if (!last) return []
          return {
            name,
            address: last.address,
            latest_visit: new Date(last.time * 1000).toISOString(),
            count_visit: visits.length,
            mac_address: imei,
            latitude: String(place.latitude),
            longitude: String(place.longitude),
            macaddress_arr: [imei],
          }
        })
      })
  },
}

function ownPlace({ user, cloud }: SignedInRequest, id: number): SmartPlace {
  const place = cloud.family.smartPlaces.find((one) => one.id === id)
  if (place?.owner !== user.username) throw refuse('Unknown place')
  return place
}

function placeIn(request: SignedInRequest): Omit<SmartPlace, 'id'> {
  const { body } = request
  const categoryid = body.number('categoryid')
  if (!placeCategories.some(({ ID }) => ID === categoryid)) throw refuse('Unknown category')
  return {
    owner: spokenFor(request, body.text('usertoken')).username,
    at: new Date(),
    categoryid,
    locationlabel: body.text('locationlabel'),
    latitude: body.text('latitude'),
    longitude: body.text('longitude'),
    address: body.text('address'),
    isviewable: body.flag('isviewable'),
    watches: body.texts('macaddress'),
  }
}

function placeRecord(
  { user }: SignedInRequest,
  { id, at, watches, owner: _own, ...place }: SmartPlace,
) {
  return {
    ID: id,
    CreatedAt: at.toISOString(),
    UpdatedAt: at.toISOString(),
    DeletedAt: null,
    ...place,
    geocategory: placeCategories.find(({ ID }) => ID === place.categoryid),
    usertoken: user.token,
    usertype: user.kind === 'adult' ? 'PARENT' : 'KID',
    macaddress: watches.map((macaddress) => ({ macaddress })),
  }
}
