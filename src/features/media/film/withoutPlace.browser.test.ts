import * as mediabunny from 'mediabunny'
import { expect, test } from 'vitest'
import { openFilm, picturesOf } from './openFilm'
import { makeFilm } from './testing/makeFilm'
import { withoutPlace } from './withoutPlace'

const PLACE = '+52.5200+013.4050/'
const textOf = async (film: Blob) =>
  new TextDecoder('latin1').decode(new Uint8Array(await film.arrayBuffer()))
const packetsOf = async (film: Blob) => {
  const pictures = await picturesOf(openFilm(film))
  return pictures.computePacketStats()
}

test('the location is removed from a video without re-encoding it', async () => {
  const film = await makeFilm(mediabunny, { seconds: 3, rotation: 90, place: PLACE })
  const shared = new File([film], 'VID_1.MOV', { type: 'video/quicktime' })
  expect(await textOf(shared)).toContain(PLACE)

  const sent = await withoutPlace(shared)
  expect([sent.name, sent.type]).toEqual(['VID_1.mp4', 'video/mp4'])
  expect(await textOf(sent)).not.toContain(PLACE)
  expect(await packetsOf(sent)).toEqual(await packetsOf(shared))
  expect(await (await picturesOf(openFilm(sent))).getRotation()).toBe(90)
  expect(await openFilm(sent).getPrimaryAudioTrack()).not.toBeNull()
})
