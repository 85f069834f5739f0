import languageAddress from '@tesseract.js-data/eng/4.0.0_best_int/eng.traineddata.gz?url'
import { createWorker, OEM, type Worker } from 'tesseract.js'
import coreAddress from 'tesseract.js-core/tesseract-core-simd-lstm.wasm.js?url'
import workerAddress from 'tesseract.js/dist/worker.min.js?url'

const PATIENCE = 60_000

/**
 * Reads the lines of text in a picture, on this phone. Import it only when needed, since it loads 7 MB.
 */
export async function readLines(picture: Blob): Promise<string[]> {
  const reader = await openReader()
  try {
    const { data } = await reader.recognize(picture)
    return data.text.split('\n').map((line) => line.trim())
  } finally {
    await reader.terminate()
  }
}

/** By default, the reader doesn't report a missing file. */
function openReader(): Promise<Worker> {
  return new Promise((resolve, reject) => {
    setTimeout(reject, PATIENCE, new Error('The text reader doesn’t start.'))
    createWorker('eng', OEM.LSTM_ONLY, {
      workerPath: absolute(workerAddress),
      workerBlobURL: false,
      corePath: absolute(coreAddress),
      // The reader appends a file name. After the "#" it isn't sent to the server.
      langPath: `${absolute(languageAddress)}#`,
      cacheMethod: 'none',
      errorHandler: reject,
    }).then(resolve, reject)
  })
}

const absolute = (address: string) => new URL(address, document.baseURI).href
