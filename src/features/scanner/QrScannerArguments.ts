/** What a scanned code is for. */
export type QrScanType = 'bindWatch' | 'childQrLogin' | 'device' | 'normalScan'

export interface QrScannerArguments {
  type: 'device'
  /** The token of the user or child who gets the scanned device. */
  token: string
}

/** A code that holds a JSON object. */
export type ScannedObject = Record<string, unknown>

declare module '@/core/routes' {
  interface RouteArguments {
    '/qrScannerPage': QrScanType | QrScannerArguments | undefined
  }
  interface RouteResults {
    /** The content of a code: an object for a watch or a phone, otherwise a text. */
    '/qrScannerPage': ScannedObject | string
  }
}
