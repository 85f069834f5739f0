import coreAddress from '@ffmpeg/core?url'
import wasmAddress from '@ffmpeg/core/wasm?url'
import { FFFSType, FFmpeg } from '@ffmpeg/ffmpeg'
import { mostPictureRate, type Cutting, type FilmPart } from './FilmPart'

const FOLDER = '/film'
const SOURCE = `${FOLDER}/source`
const RESULT = '/result.mp4'

/**
 * Takes three times as long as the phone's own encoder and loads 32 MB, so import it only when needed.
 */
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
    // FFmpeg reads the mounted file piece by piece. Only the result is held in memory.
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
  // Before `-i`, these options skip to the part without decoding what comes before it.
  const source = ['-ss', part.start.toFixed(6), '-to', part.end.toFixed(6), '-i', SOURCE]
  // A video track is required, a sound track is optional.
  const tracks = ['-map', '0:V:0', '-map', '0:a:0?']
  const quality = ['-preset', 'superfast', '-maxrate', `${most}`, '-bufsize', `${2 * most}`]
  // Phones play only this pixel format, and only even widths and heights.
  const pictures = ['-pix_fmt', 'yuv420p', '-vf', 'crop=trunc(iw/2)*2:trunc(ih/2)*2']
  // Drops the metadata, since phones store the location there, and puts the index first.
  const file = ['-map_metadata', '-1', '-movflags', '+faststart', '-y', RESULT]
  return [...source, ...tracks, ...quality, ...pictures, ...file]
}

const absolute = (address: string) => new URL(address, document.baseURI).href
