/** What a scanned code is for. */
export type QrScanType = 'bindWatch' | 'childQrLogin' | 'device' | 'normalScan'

export interface QrScannerArguments {
  type: 'device'
  /** Whom the scanned device shall belong to. */
  token: string
}

declare module '@/core/routes' {
  interface RouteArguments {
    '/qrScannerPage': QrScanType | QrScannerArguments | undefined
    /** What the child's phone says about itself, with the child's user name and token. */
    '/confirmLoginPage': Record<string, string>
  }
  interface RouteResults {
    /** What the code says. */
    '/qrScannerPage': Record<string, string>
  }
}
