import languageAddress from '@tesseract.js-data/eng/4.0.0_best_int/eng.traineddata.gz?url'
import { createWorker, OEM, type Worker } from 'tesseract.js'
import coreAddress from 'tesseract.js-core/tesseract-core-simd-lstm.wasm.js?url'
import workerAddress from 'tesseract.js/dist/worker.min.js?url'

const PATIENCE = 60_000

/** Reads the text in a picture, line by line, on this phone. Load it late: it brings 7 MB along. */
export async function readLines(picture: Blob): Promise<string[]> {
  const reader = await openReader()
  try {
    const { data } = await reader.recognize(picture)
    return data.text.split('\n').map((line) => line.trim())
  } finally {
    await reader.terminate()
  }
}

/** Left to itself, the reader says nothing when one of its files is missing. */
function openReader(): Promise<Worker> {
  return new Promise((resolve, reject) => {
    setTimeout(reject, PATIENCE, new Error('The text reader doesn’t come.'))
    createWorker('eng', OEM.LSTM_ONLY, {
      workerPath: absolute(workerAddress),
      workerBlobURL: false,
      corePath: absolute(coreAddress),
      // The reader adds a file name, which no server sees behind the "#".
      langPath: `${absolute(languageAddress)}#`,
      cacheMethod: 'none',
      errorHandler: reject,
    }).then(resolve, reject)
  })
}

const absolute = (address: string) => new URL(address, document.baseURI).href
