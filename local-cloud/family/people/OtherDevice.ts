/** A device other than a watch, such as a camera. It isn't linked while `ownertoken` is empty. */
export interface OtherDevice {
  ID: number
  CreatedAt: string
  UpdatedAt: string
  DeletedAt: string | null
  serialnumber: string
  devicetype: 'CAMERA' | 'EARBUD' | 'FRAME' | 'MIC'
  devicemodel: string
  devicedescription: string
  additionaldescription: string
  binddate: string
  firstactivateddate: string
  ownertoken: string
  ownertype: string
  versionname: string
  versioncode: number
}

type DeviceStart = Pick<
  OtherDevice,
  'ID' | 'serialnumber' | 'devicetype' | 'devicemodel' | 'devicedescription'
> &
  Partial<OtherDevice>

const start = '2025-06-01T08:00:00Z'

const newDevice = (device: DeviceStart): OtherDevice => ({
  CreatedAt: start,
  UpdatedAt: start,
  DeletedAt: null,
  additionaldescription: '',
  binddate: start,
  firstactivateddate: start,
  ownertoken: '',
  ownertype: '',
  versionname: '1.2.0',
  versioncode: 12,
  ...device,
})

/** One device of each kind isn't linked yet. */
export const sampleDevices = (): OtherDevice[] => [
  newDevice({
    ID: 5,
    serialnumber: 'EB-0005',
    devicetype: 'EARBUD',
    devicemodel: 'E1',
    devicedescription: 'Earbuds',
    ownertoken: 'child-emma.berg',
    ownertype: 'CHILD',
  }),
  newDevice({
    ID: 6,
    serialnumber: 'CA-0006',
    devicetype: 'CAMERA',
    devicemodel: 'C2',
    devicedescription: 'Garden camera',
    additionaldescription: 'Sees at night',
  }),
  newDevice({
    ID: 7,
    serialnumber: 'EB-0007',
    devicetype: 'EARBUD',
    devicemodel: 'E1',
    devicedescription: 'Earbuds',
  }),
  newDevice({
    ID: 8,
    serialnumber: 'FR-0008',
    devicetype: 'FRAME',
    devicemodel: 'F10',
    devicedescription: 'Photo frame',
    additionaldescription: '10 inches',
  }),
  newDevice({
    ID: 9,
    serialnumber: 'MI-0009',
    devicetype: 'MIC',
    devicemodel: 'M1',
    devicedescription: 'Microphone',
  }),
]
