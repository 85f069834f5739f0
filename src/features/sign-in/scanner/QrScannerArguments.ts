/** What a scanned code is for. */
export type QrScanType = 'bindWatch' | 'childQrLogin' | 'device' | 'normalScan'

export interface QrScannerArguments {
  type: 'device'
  /** Whom the scanned device shall belong to. */
  token: string
}

/** A code that holds a JSON object. */
export type ScannedObject = Record<string, unknown>

declare module '@/core/routes' {
  interface RouteArguments {
    '/qrScannerPage': QrScanType | QrScannerArguments | undefined
  }
  interface RouteResults {
    /** A watch's or a phone's code as an object, any other one as its text. */
    '/qrScannerPage': ScannedObject | string
  }
}
