import { Device } from '@capacitor/device'

declare module '@/core/registry' {
  interface Registered {
    DeviceDetails: DeviceDetails
  }
}

/** The phone that the app runs on. */
export class DeviceDetails {
  private constructor(
    readonly model: string,
    readonly osVersion: string,
    readonly sdkInt: number,
    readonly manufacturer: string,
    /**
     * The phone's id, which survives a new installation of the app. No real IMEI, though the server
     * calls it one.
     */
    readonly imei: string,
  ) {}

  static async init(): Promise<DeviceDetails> {
    const [info, identifier] = await Promise.all([Device.getInfo(), identify()])
    const { model, osVersion, androidSDKVersion = 0, manufacturer } = info
    return new DeviceDetails(model, osVersion, androidSDKVersion, manufacturer, identifier)
  }

  get isHuaweiDevice(): boolean {
    return this.manufacturer.toLowerCase() === 'huawei'
  }
}

/** A browser without storage gets a new id at each start. */
async function identify(): Promise<string> {
  try {
    return (await Device.getId()).identifier
  } catch {
    return crypto.randomUUID()
  }
}
