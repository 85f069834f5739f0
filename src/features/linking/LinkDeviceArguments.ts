/** The child who gets a device, and the kind of device. */
export interface LinkDeviceArguments {
  /** The child's token. */
  token: string
  username?: string
  /** Whether it is the maker's watch. Otherwise it is a mobile phone. */
  isWatch: boolean
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/linkDevicePage': LinkDeviceArguments
    '/upgradeToNuboOSUploadPage': LinkDeviceArguments
  }
}
