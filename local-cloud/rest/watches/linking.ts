import { ownChild, ownWatch } from '../reach'
import { refuse } from '../Refusal'
import { Reply, type Routes } from '../Routes'
import { unitOf } from './devices'

const software = [
  { versioncode: '4.1.0', versionnumber: 41, islatest: false },
  { versioncode: '4.2.0', versionnumber: 42, islatest: true },
]

export const linking: Routes = {
  /** Works for every account, since a chat asks for the devices of a friend. */
  'GET /api/device/listdevice': ({ query, cloud }) => {
    const token = query.text('usertoken')
    const owner = cloud.family.accounts.find((account) => account.token === token)
    if (!owner) throw refuse('Unknown user')
    const watches = owner.kind === 'child' ? owner.watches : []
    const phones = owner.phone?.imei ? [owner.phone] : []
    return {
      Devices: [
        ...watches.map(({ imei, devicemodel, launcherversiontext }) => ({
          DeviceModel: devicemodel,
          DeviceType: 'WATCH',
          IMEI: imei,
          Manufacture: 'Zorvan',
          OS: 'NuboOS',
          OSVersion: launcherversiontext,
        })),
        ...phones.map(({ imei, devicemodel, manufacture, os, osversion }) => ({
          DeviceModel: devicemodel,
          DeviceType: 'PHONE',
          IMEI: imei,
          Manufacture: manufacture,
          OS: os,
          OSVersion: osversion,
        })),
      ],
      UserToken: token,
    }
  },

  'GET /api/device/otaversion': ({ query }) => {
    const watchmodel = query.text('watchmodel')
    if (!['V5', 'V7', 'Q8+'].includes(watchmodel)) return []
    return software.map((version, index) => ({
      ID: index + 1,
      CreatedAt: '2025-11-03T09:00:00Z',
      UpdatedAt: '2025-11-03T09:00:00Z',
      watchmodel,
      ...version,
    }))
  },

  /** Makes the watch show a code, so that only somebody who has the watch can link it. */
  'POST /api/device/bindotp': ({ body, cloud }) => {
    const imei = body.text('imei')
    if (!body.has('timestamp')) throw refuse('"timestamp" is missing')
    if (cloud.family.watch(imei)) throw refuse('This watch belongs to a child already')
    const watch = cloud.family.unlinked.find((one) => one.imei === imei)
    if (!watch) throw refuse('Unknown watch')
    // Predictable, for people who try the app by hand.
    watch.code = imei.slice(-body.number('otplength'))
    return new Reply('The watch shows the code now')
  },

  'POST /api/device/bind': (request) => {
    const { body, cloud } = request
    const { unlinked } = cloud.family
    const child = ownChild(request, body.text('ownertoken'))
    const index = unlinked.findIndex(({ imei }) => imei === body.text('imei'))
    const watch = unlinked[index]
    if (!watch) throw refuse('Unknown watch')
    const { code, ...linked } = watch
    if (!code || code !== body.text('otp')) throw refuse('Wrong code')
    if (child.watches.length) throw refuse(`${child.name} has a watch already`)
    unlinked.splice(index, 1)
    child.watches.push(linked)
    child.isloggedin = true
    const { id, name, username, avatar, token, birthdate, gender, weight, height, phone } = child
    const owner = { id, name, username, avatar, token, birthdate, gender, weight, height, phone }
    return new Reply('The watch is linked', {
      ...linked,
      unitsetting: unitOf(linked),
      owner: { ...owner, password: '', notificationToken: '', isloggedin: true },
    })
  },

  'POST /api/device/unbind': (request) => {
    const { body, cloud } = request
    const watch = ownWatch(request, body.text('imei'))
    cloud.family.unlink(cloud.family.childWith(watch.imei)!, watch)
    return new Reply('The watch is no longer linked')
  },

  /** Asks for the upgrade of a watch that doesn't run the new system yet. */
  'POST /api/etc/migration': ({ body, cloud }) => {
    const imei = body.text('imei')
    if (!/^\d{15}$/.test(imei)) throw refuse('An IMEI has 15 digits')
    if (cloud.family.watch(imei)) throw refuse('This watch has been upgraded already')
    for (const name of ['model', 'country', 'email']) body.text(name)
    return new Reply('We will upgrade the watch within a day')
  },
}
