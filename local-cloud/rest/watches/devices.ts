import type { Watch } from '../../family/people/Watch'
import { devicePath } from '../../paths'
import { childRecord } from '../children/childRecord'
import type { Fields } from '../Fields'
import { ownWatch, seenWatch } from '../reach'
import { refuse } from '../Refusal'
import { open, Reply, type Routes, type SignedInRequest } from '../Routes'

/** Switches of a watch: the request's key, and the watch's own key for it. */
const switches = {
  forbidshutdown: 'forbidshutdown',
  datacallonly: 'datacallonly',
  tiltwake: 'tilwake',
  watchremovalalert: 'watchremovalalert',
  heartratealert: 'heartratealert',
  needupdate: 'needupdate',
} as const

const units = ['Metric', 'Imperial'].map((unitsetting, index) => ({
  id: index + 1,
  unitsetting,
  isactive: true,
}))

export const unitOf = (watch: Watch) =>
  units.find(({ unitsetting }) => unitsetting === watch.unitsetting)

export const devices: Routes = {
  'GET /api/device/unitsetting': () => units,

  'GET /api/device/info': (request) => {
    const { cloud, query, user } = request
    const watch = seenWatch(request, query.text('imei'))
    const { devices: _all, ...owner } = childRecord(
      cloud.family.childWith(watch.imei)!,
      user,
      cloud.family,
    )
    return {
      ...watch,
      owner,
      unitsetting: unitOf(watch),
      functionlock: false,
      stepsdata: '',
      selectedtranslation: 'en',
      activationdate: '2025-06-01T08:00:00Z',
      firstactivationdate: '2025-06-01T08:00:00Z',
      debugmode: false,
      autoupdate: false,
      serialnumber: `W-${watch.id}`,
      iccid: `8900000000${watch.imei.slice(-9)}`,
      enablesmartloc: true,
    }
  },

  /** Phones report their language, location and battery here. Parents control watches. */
  'PUT /api/device/': open(({ user, ...request }) => {
    const { body } = request
    if (body.has('selectedtranslation')) {
      // The language can be chosen before signing in.
      if (user) user.selectedtranslation = body.text('selectedtranslation')
      return undefined
    }
    if (!user) throw refuse('Please sign in again', 401)
    if (body.text('devicetype') === 'PHONE') return reportPhone({ ...request, user })
    controlWatch({ ...request, user })
    return new Reply('The watch has been told')
  }),
}

function reportPhone({ user, body, cloud }: SignedInRequest): void {
  const imei = body.text('imei')
  const children = cloud.family.childrenOf(user)
  if (!children.some(({ phone }) => phone?.imei === imei)) throw refuse('Unknown phone')
  const battery = body.number('battery', 0)
  // Without permission for its location, a phone reports only its battery.
  if (!body.has('latitude')) return cloud.documents.merge(devicePath(imei), { battery })
  const [latitude, longitude] = [body.number('latitude'), body.number('longitude')]
  cloud.watches.report(imei, { latitude, longitude, battery, steps: 0 })
}

/** Changes settings of a watch, or sends it a command. */
function controlWatch({ user, body, cloud }: SignedInRequest): void {
  const imei = body.text('imei')
  // Everybody who sees the child's location may ask for a new one. Only parents may change settings.
  const isQuestion = body.has('refreshlocation') || body.has('livelocation')
  const watch = (isQuestion ? seenWatch : ownWatch)({ user, cloud }, imei)
  changeSettings(watch, body)
  if (body.has('livelocation')) {
    if (body.flag('livelocation')) cloud.watches.walk(imei)
    else cloud.watches.rest(imei)
  }
  if (body.has('refreshlocation')) cloud.watches.refreshLocation(watch)
  if (body.has('detectheartrate')) cloud.watches.detectHeartRate(watch)
  if (body.has('restartdevice')) cloud.watches.restart(watch)

  // The watch's document has the time of the last change of some settings, such as "datacallunix".
  const known = cloud.documents.get(devicePath(imei)) ?? {}
  const changed = Object.keys(body.values)
    .map((key) => `${key.replace('callonly', 'call')}unix`)
    .filter((key) => key in known)
  const now = String(Date.now())
  cloud.documents.merge(devicePath(imei), Object.fromEntries(changed.map((key) => [key, now])))
}

function changeSettings(watch: Watch, body: Fields): void {
  for (const [key, field] of Object.entries(switches)) {
    if (body.has(key)) watch[field] = body.flag(key)
  }
  for (const key of ['maxheartrate', 'stepsgoal'] as const) {
    if (body.has(key)) watch[key] = body.number(key)
  }
  if (body.has('unitsettingid')) {
    const unit = units.find(({ id }) => id === body.number('unitsettingid'))
    if (!unit) throw refuse('Unknown unit')
    watch.unitsetting = unit.unitsetting
  }
}
