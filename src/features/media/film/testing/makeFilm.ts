import type * as mediabunny from 'mediabunny'

type Maker = typeof mediabunny

export interface FilmWish {
  seconds: number
  width?: number
  height?: number
  frameRate?: number
  /** How the phone was held, in degrees. */
  rotation?: 0 | 90 | 180 | 270
  /** Phones record AAC, but some browsers can't encode it without help. */
  sound?: 'aac' | 'opus' | 'pcm-f32'
  /** The location, in the format of ISO 6709. */
  place?: string
}

/**
 * Makes a video with a continuous tone. Its brightness tells the second: ten steps from black to almost
 * white, then again. To run this in another page, pass the `mediabunny` module of that page.
 */
export async function makeFilm(
  maker: Maker,
  {
    seconds,
    width = 160,
    height = 96,
    frameRate = 10,
    rotation = 0,
    sound: codec = 'opus',
    place,
  }: FilmWish,
): Promise<Uint8Array<ArrayBuffer>> {
  const canvas = new OffscreenCanvas(width, height)
  const context = canvas.getContext('2d')!
  const target = new maker.BufferTarget()
  const output = new maker.Output({ format: new maker.Mp4OutputFormat(), target })
  const pictures = new maker.CanvasSource(canvas, {
    codec: 'avc',
    quality: new maker.Quality('medium'),
  })
  const sound = new maker.AudioSampleSource({ codec, quality: new maker.Quality('low') })
  output.addVideoTrack(pictures, { rotation, frameRate })
  output.addAudioTrack(sound)
  if (place) output.setMetadataTags({ raw: { '©xyz': place } })
  await output.start()
  const rate = 48_000
  const tone = Float32Array.from({ length: rate }, (_, at) => Math.sin((at * 440 * 6.283) / rate))
  for (let second = 0; second < seconds; second++) {
    const grey = 25 * (second % 10)
    for (let frame = 0; frame < frameRate; frame++) {
      context.fillStyle = `rgb(${grey} ${grey} ${grey})`
      context.fillRect(0, 0, width, height)
      // Random spots, since real videos always contain movement.
      for (let spot = 0; spot < 40; spot++) {
        const shade = grey + (spot % 2 ? 15 : -15)
        context.fillStyle = `rgb(${shade} ${shade} ${shade})`
        const [x, y] = [Math.random() * width, Math.random() * height]
        context.fillRect(x, y, width / 20, height / 20)
      }
      await pictures.add(second + frame / frameRate, 1 / frameRate)
    }
    const shape = {
      format: 'f32',
      numberOfChannels: 1,
      sampleRate: rate,
      timestamp: second,
    } as const
    const sample = new maker.AudioSample({ data: tone, ...shape })
    await sound.add(sample)
    sample.close()
  }
  await output.finalize()
  return new Uint8Array(target.buffer!)
}
