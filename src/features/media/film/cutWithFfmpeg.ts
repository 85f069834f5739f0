import coreAddress from '@ffmpeg/core?url'
import wasmAddress from '@ffmpeg/core/wasm?url'
import { FFFSType, FFmpeg } from '@ffmpeg/ffmpeg'
import { mostPictureRate, type Cutting, type FilmPart } from './FilmPart'

const FOLDER = '/film'
const SOURCE = `${FOLDER}/source`
const RESULT = '/result.mp4'

/** Needs three times as long as a phone's own encoder, and brings 32 MB along: load it late. */
export async function cutWithFfmpeg(
  part: FilmPart,
  { signal, tellProgress }: Cutting,
): Promise<Blob> {
  const ffmpeg = new FFmpeg()
  const output: string[] = []
  ffmpeg.on('log', ({ message }) => output.push(message))
  ffmpeg.on('progress', ({ time }) => {
    const share = time / 1e6 / (part.end - part.start)
    tellProgress(Math.min(1, Math.max(0, share)))
  })
  signal.addEventListener('abort', () => ffmpeg.terminate())
  try {
    await ffmpeg.load({ coreURL: absolute(coreAddress), wasmURL: absolute(wasmAddress) })
    // Read where it lies: only the result is held whole.
    await ffmpeg.createDir(FOLDER)
    const blobs = [{ name: 'source', data: part.film }]
    await ffmpeg.mount(FFFSType.WORKERFS, { blobs }, FOLDER)
    const code = await ffmpeg.exec(commandFor(part))
    if (code !== 0)
      throw new Error(
        `FFmpeg process exited with state COMPLETED and return code ${code}.\n${output.join('\n')}`,
      )
    const film = (await ffmpeg.readFile(RESULT)) as Uint8Array<ArrayBuffer>
    return new Blob([film])
  } finally {
    ffmpeg.terminate()
  }
}

function commandFor(part: FilmPart): string[] {
  const most = Math.round(mostPictureRate(part))
  // What lies ahead of the part is skipped, not decoded.
  const source = ['-ss', part.start.toFixed(6), '-to', part.end.toFixed(6), '-i', SOURCE]
  // A file with nothing to see is no film; one with nothing to hear is.
  const tracks = ['-map', '0:V:0', '-map', '0:a:0?']
  const quality = ['-preset', 'superfast', '-maxrate', `${most}`, '-bufsize', `${2 * most}`]
  // Phones play no other colours, and no odd sizes.
  const pictures = ['-pix_fmt', 'yuv420p', '-vf', 'crop=trunc(iw/2)*2:trunc(ih/2)*2']
  // Without the place where it was made, which phones write down, and with its index in front.
  const file = ['-map_metadata', '-1', '-movflags', '+faststart', '-y', RESULT]
  return [...source, ...tracks, ...quality, ...pictures, ...file]
}

const absolute = (address: string) => new URL(address, document.baseURI).href
