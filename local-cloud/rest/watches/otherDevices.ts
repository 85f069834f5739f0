import { nameOf, spokenFor } from '../accounts'
import { refuse } from '../Refusal'
import { Reply, type Routes, type SignedInRequest } from '../Routes'

/** Cameras, earbuds, photo frames and microphones, and their owners. */
export const otherDevices: Routes = {
  /** Includes the devices of the user's children. */
  'GET /api/device/frame': (request) => {
    const { family } = request.cloud
    const owner = spokenFor(request, request.query.text('usertoken'))
    const children = family.children.filter(({ parents }) => parents.includes(owner.username))
    const tokens = [owner, ...children].map(({ token }) => token)
    return family.otherDevices.filter(({ ownertoken }) => tokens.includes(ownertoken))
  },

  'POST /zub/api/bind': (request) => {
    const { body } = request
    const device = deviceIn(request)
    if (device.ownertoken) throw refuse('This device belongs to somebody already')
    for (const name of ['devicetype', 'model', 'description', 'additionaldescription'])
      body.text(name)
    const now = new Date().toISOString()
    const owner = spokenFor(request, body.text('usertoken'))
    Object.assign(device, {
      ownertoken: owner.token,
      ownertype: owner.kind === 'adult' ? 'PARENT' : 'CHILD',
      versionname: body.text('versionname'),
      versioncode: body.number('versioncode'),
      binddate: now,
      UpdatedAt: now,
    })
    const { avatar, token } = owner
    return new Reply('The device is linked', { avatar, name: nameOf(owner), token })
  },

  'POST /api/device/unbindframe': (request) => {
    const device = deviceIn(request)
    const owner = spokenFor(request, request.body.text('usertoken'))
    if (device.ownertoken !== owner.token) throw refuse('Unknown device')
    Object.assign(device, { ownertoken: '', ownertype: '' })
    return new Reply('The device is no longer linked')
  },
}

function deviceIn({ body, cloud }: SignedInRequest) {
  const serialnumber = body.text('serialnumber')
  const device = cloud.family.otherDevices.find((one) => one.serialnumber === serialnumber)
  if (!device) throw refuse('Unknown device')
  return device
}
