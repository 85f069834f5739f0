import * as mediabunny from 'mediabunny'
import { expect, test } from 'vitest'
import { coverOf } from './coverOf'
import { cutWithFfmpeg } from './cutWithFfmpeg'
import { cutWithPhone } from './cutWithPhone'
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

/** How bright the film begins, from 0 to 255. */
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

test.each([
  ['the phone’s own encoder', cutWithPhone],
  ['the encoder in the app', cutWithFfmpeg],
])('%s makes the chosen part upright, and playable while it loads', async (_, cut) => {
  const source = await newFilm({ seconds: 12, rotation: 90 })
  const work = cutting()
  const result = await cut({ film: source, start: 4, end: 7.5 }, work)
  const film = new File([result!], 'part.mp4')
  expect(JSON.parse(await getMediaInfo(film))).toMatchObject({
    width: 96,
    height: 160,
    mimetype: 'video/mp4',
  })
  const input = openFilm(film)
  const pictures = await picturesOf(input)
  const sound = await input.getPrimaryAudioTrack()
  expect([await pictures.getCodec(), await sound!.getCodec()]).toEqual(['avc', 'aac'])
  expect(await pictures.getRotation()).toBe(0)
  expect(await pictures.computeDuration()).toBeCloseTo(3.5, 1)
  expect(await firstGrey(film)).toBeGreaterThan(90)
  expect(await firstGrey(film)).toBeLessThan(110)
  const bytes = await names(film)
  expect(bytes.indexOf('moov')).toBeLessThan(bytes.indexOf('mdat'))
  expect(work.shares.at(-1)).toBeGreaterThan(0.5)
})
