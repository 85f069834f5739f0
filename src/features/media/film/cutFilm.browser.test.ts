import * as mediabunny from 'mediabunny'
import { expect, test, vi } from 'vitest'
import { coverOf } from './coverOf'
import { prepareCut } from './cutFilm'
import type { Cutting } from './FilmPart'
import { getMediaInfo } from './getMediaInfo'
import { openFilm, picturesOf } from './openFilm'
import { makeFilm, type FilmWish } from './testing/makeFilm'

async function newFilm(wish: FilmWish): Promise<File> {
  return new File([await makeFilm(mediabunny, wish)], "Anna's 1st $(film).MOV")
}

const cutting = (): Cutting & { shares: number[] } => {
  const shares: number[] = []
  const { signal } = new AbortController()
  return { signal, shares, tellProgress: (share) => shares.push(share) }
}

/** The brightness of the first frame, from 0 to 255. */
async function firstGrey(film: File): Promise<number> {
  const cover = await createImageBitmap(await coverOf(film))
  const canvas = new OffscreenCanvas(1, 1)
  const context = canvas.getContext('2d')!
  context.drawImage(cover, 0, 0, 1, 1)
  return context.getImageData(0, 0, 1, 1).data[0]!
}

const names = async (film: Blob) => {
  const bytes = new Uint8Array(await film.arrayBuffer())
  return new TextDecoder('latin1').decode(bytes)
}

test.each<[string, FilmWish['sound'], boolean]>([
  ['the phone’s own encoder', 'aac', true],
  ['the phone’s own encoder with sound that isn’t AAC', 'opus', true],
  ['the encoder in the app', 'opus', false],
])('%s cuts the chosen part, upright and playable while it loads', async (_, sound, canEncode) => {
  const source = await newFilm({ seconds: 12, rotation: 90, sound })
  if (!canEncode)
    vi.spyOn(VideoEncoder, 'isConfigSupported').mockResolvedValue({ supported: false })
  const work = cutting()
  const film = await prepareCut({ film: source, start: 4, end: 7.5 })(work)
  expect(film.name).toMatch(/^Anna's 1st \$\(film\)_\d+\.mp4$/)
  expect(JSON.parse(await getMediaInfo(film))).toMatchObject({
    width: 96,
    height: 160,
    mimetype: 'video/mp4',
  })
  const input = openFilm(film)
  const pictures = await picturesOf(input)
  const heard = (await input.getPrimaryAudioTrack())!
  expect([await pictures.getCodec(), await heard.getCodec()]).toEqual(['avc', 'aac'])
  expect(await pictures.computeDuration()).toBeCloseTo(3.5, 0)
  expect(await heard.computeDuration()).toBeCloseTo(3.5, 0)
  expect(await firstGrey(film)).toBeGreaterThan(85)
  expect(await firstGrey(film)).toBeLessThan(115)
  const bytes = await names(film)
  expect(bytes.indexOf('moov')).toBeLessThan(bytes.indexOf('mdat'))
  expect(work.shares.at(-1)).toBeGreaterThan(0.5)
})

test('an aborted cut isn’t repeated with the slower encoder', async () => {
  const source = await newFilm({ seconds: 20 })
  const leaving = new AbortController()
  const { signal } = leaving
  const cut = prepareCut({ film: source, start: 0, end: 20 })
  await expect(cut({ signal, tellProgress: () => leaving.abort() })).rejects.toThrow('abort')
})
