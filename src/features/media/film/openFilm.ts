import { BlobSource, Input, MATROSKA, MP4, QTFF, WEBM, type InputVideoTrack } from 'mediabunny'

/** Reads a film where it lies; no more of it comes into memory than is asked for. */
export function openFilm(film: Blob): Input {
  return new Input({ source: new BlobSource(film), formats: [MP4, QTFF, WEBM, MATROSKA] })
}

export async function picturesOf(film: Input): Promise<InputVideoTrack> {
  const track = await film.getPrimaryVideoTrack()
  if (!track) throw new Error('There are no pictures in this film.')
  return track
}
