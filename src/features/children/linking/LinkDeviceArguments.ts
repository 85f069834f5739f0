/** For which child a device is to be linked, and which kind. */
export interface LinkDeviceArguments {
  /** The child's. */
  token: string
  username?: string
  /** The maker's watch, or else a mobile phone. */
  isWatch: boolean
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/linkDevicePage': LinkDeviceArguments
    '/upgradeToNuboOSUploadPage': LinkDeviceArguments
  }
}
