/** A watch as the server stores it. Most keys are the same in its responses. */
export interface Watch {
  id: number
  imei: string
  devicemodel: string
  phonenumber: string
  btmac: string
  battery: number
  steps: number
  stepsgoal: number
  latitude: number
  longitude: number
  address: string
  /** The server spells it like this. */
  tilwake: boolean
  datacallonly: boolean
  forbidshutdown: boolean
  watchremovalalert: boolean
  heartratealert: boolean
  maxheartrate: number
  needupdate: boolean
  unitsetting: string
  launcherversion: number
  launcherversiontext: string
  distcountry: string
  country: string
  devicestatus: {
    id: number
    ischarging: boolean
    isturnedoff: boolean
    isturnedon: boolean
    islowbatt: boolean
  }
}

/** A watch without a child. `code` is what it shows while a parent links it. */
export interface UnlinkedWatch extends Watch {
  code?: string
}

export const newWatch = (
  start: Pick<Watch, 'id' | 'imei' | 'devicemodel' | 'phonenumber' | 'battery'>,
): Watch => ({
  ...start,
  btmac: `02:00:00:00:00:${start.imei.slice(-2)}`,
  steps: 0,
  stepsgoal: 6000,
  latitude: 0,
  longitude: 0,
  address: '',
  tilwake: true,
  datacallonly: false,
  forbidshutdown: false,
  watchremovalalert: false,
  heartratealert: false,
  maxheartrate: 150,
  needupdate: false,
  unitsetting: 'Metric',
  launcherversion: 41,
  launcherversiontext: '4.1.0',
  distcountry: 'United States',
  country: 'United States',
  devicestatus: {
    id: start.id,
    ischarging: false,
    isturnedoff: false,
    isturnedon: true,
    islowbatt: false,
  },
})
