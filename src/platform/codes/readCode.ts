import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill'
import readerAddress from 'zxing-wasm/reader/zxing_reader.wasm?url'

// Before the detector is made, which begins to load its reader at once.
prepareReader()
const detector = new BarcodeDetector()

/** What the code in a picture says, whatever its format; nothing when there is none. */
export async function readCode(picture: HTMLVideoElement): Promise<string | undefined> {
  try {
    const codes = await detector.detect(picture)
    return codes.find(({ rawValue }) => rawValue)?.rawValue
  } catch (error) {
    // A reader that couldn't be loaded would never be loaded again.
    prepareReader()
    throw error
  }
}

function prepareReader(): void {
  prepareZXingModule({ overrides: { locateFile: () => readerAddress } })
}
