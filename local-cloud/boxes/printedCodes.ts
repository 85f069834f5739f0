import type { OtherDevice } from '../family/people/OtherDevice'
import type { Watch } from '../family/people/Watch'

/** The QR code that a watch shows until it is linked. */
export const codeOfWatch = ({ imei }: Watch) => inBase64({ id: imei, timestamp: Date.now() })

/** The QR code on the box of another device. */
export const codeOfDevice = (device: OtherDevice) =>
  inBase64({
    serialnumber: device.serialnumber,
    devicetype: device.devicetype,
    model: device.devicemodel,
    description: device.devicedescription,
    additionaldescription: device.additionaldescription,
    version_name: device.versionname,
    version_code: device.versioncode,
  })

const inBase64 = (code: object) => Buffer.from(JSON.stringify(code)).toString('base64')
