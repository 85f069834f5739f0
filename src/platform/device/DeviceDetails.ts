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
    /** The same after the app was installed anew; no radio number, whatever the server calls it. */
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

/** A browser that lets nothing be stored gets a new name at each start. */
async function identify(): Promise<string> {
  try {
    return (await Device.getId()).identifier
  } catch {
    return crypto.randomUUID()
  }
}
