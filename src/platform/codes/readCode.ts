import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill'
import readerAddress from 'zxing-wasm/reader/zxing_reader.wasm?url'

// Must run before the detector is created, which starts to load its reader at once.
prepareReader()
const detector = new BarcodeDetector()

/** The text of the barcode or QR code in a picture, or undefined if there is none. */
export async function readCode(picture: HTMLVideoElement): Promise<string | undefined> {
  try {
    const codes = await detector.detect(picture)
    return codes.find(({ rawValue }) => rawValue)?.rawValue
  } catch (error) {
    // Without this, a reader that failed to load would never be loaded again.
    prepareReader()
    throw error
  }
}

function prepareReader(): void {
  prepareZXingModule({ overrides: { locateFile: () => readerAddress } })
}
