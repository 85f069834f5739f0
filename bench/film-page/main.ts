import {
  BlobSource,
  BufferTarget,
  EncodedPacket,
  EncodedVideoPacketSource,
  Input,
  MP4,
  Mp4OutputFormat,
  Output,
  VideoSampleSink,
} from 'mediabunny'

declare global {
  interface Window {
    cut: (seconds: number) => Promise<number>
  }
}

/** Only encodes the first seconds of the chosen video again, and resolves to the time it took in ms. */
window.cut = async (seconds) => {
  const start = performance.now()
  const [film] = document.querySelector('input')!.files!
  const input = new Input({ source: new BlobSource(film!), formats: [MP4] })
  const track = (await input.getPrimaryVideoTrack())!
  const output = new Output({ format: new Mp4OutputFormat(), target: new BufferTarget() })
  const pictures = new EncodedVideoPacketSource('avc')
  output.addVideoTrack(pictures)
  await output.start()
  const encoder = new VideoEncoder({
    output: (chunk, about) => void pictures.add(EncodedPacket.fromEncodedChunk(chunk), about),
    error: console.error,
  })
  const [width, height] = [await track.getDisplayWidth(), await track.getDisplayHeight()]
  encoder.configure({ codec: 'avc1.64001f', width, height, bitrate: 3 * width * height })
  let count = 0
  for await (const sample of new VideoSampleSink(track).samples(0, seconds)) {
    const frame = sample.toVideoFrame()
    encoder.encode(frame, { keyFrame: count++ % 150 === 0 })
    frame.close()
    sample.close()
    while (encoder.encodeQueueSize > 4)
      await new Promise((resolve) => encoder.addEventListener('dequeue', resolve, { once: true }))
  }
  await encoder.flush()
  await output.finalize()
  return performance.now() - start
}
