import { BlobSource, Input, MATROSKA, MP4, QTFF, WEBM, type InputVideoTrack } from 'mediabunny'

/** Reads the file piece by piece, so that a large video doesn't fill the memory. */
export function openFilm(film: Blob): Input {
  return new Input({ source: new BlobSource(film), formats: [MP4, QTFF, WEBM, MATROSKA] })
}

export async function picturesOf(film: Input): Promise<InputVideoTrack> {
  const track = await film.getPrimaryVideoTrack()
  if (!track) throw new Error('The file has no video track.')
  return track
}
