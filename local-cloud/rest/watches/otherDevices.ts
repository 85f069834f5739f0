import { nameOf, spokenFor } from '../accounts'
import { refuse } from '../Refusal'
import { Reply, type Routes, type SignedInRequest } from '../Routes'

/** Cameras, earbuds, frames and microphones, and whom they belong to. */
export const otherDevices: Routes = {
  /** A parent sees the children's devices, too. */
  'GET /api/device/frame': (call) => {
    const { family } = call.cloud
    const owner = spokenFor(call, call.query.text('usertoken'))
    const children = family.children.filter(({ parents }) => parents.includes(owner.username))
    const tokens = [owner, ...children].map(({ token }) => token)
    return family.otherDevices.filter(({ ownertoken }) => tokens.includes(ownertoken))
  },

  'POST /zub/api/bind': (call) => {
    const { body } = call
    const device = deviceIn(call)
    if (device.ownertoken) throw refuse('This device belongs to somebody already')
    for (const name of ['devicetype', 'model', 'description', 'additionaldescription'])
      body.text(name)
    const now = new Date().toISOString()
    const owner = spokenFor(call, body.text('usertoken'))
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

  'POST /api/device/unbindframe': (call) => {
    const device = deviceIn(call)
    const owner = spokenFor(call, call.body.text('usertoken'))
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
