import * as mediabunny from 'mediabunny'
import { expect, test } from 'vitest'
import { cdp } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { makeFilm } from '../film/testing/makeFilm'
import { ChewieVideoPlayer } from '../players/ChewieVideoPlayer'
import { SoundPlayerX } from './SoundPlayerX'
import { endVoices } from './heard'

/** Half a minute of silence. */
function silence(): Blob {
  const samples = 8000 * 30
  const head = new DataView(new ArrayBuffer(44))
  const write = (at: number, text: string) => {
    for (let place = 0; place < text.length; place++)
      head.setUint8(at + place, text.charCodeAt(place))
  }
  write(0, 'RIFF')
  head.setUint32(4, 36 + samples, true)
  write(8, 'WAVEfmt ')
  head.setUint32(16, 16, true)
  head.setUint16(20, 1, true)
  head.setUint16(22, 1, true)
  head.setUint32(24, 8000, true)
  head.setUint32(28, 8000, true)
  head.setUint16(32, 1, true)
  head.setUint16(34, 8, true)
  write(36, 'data')
  head.setUint32(40, samples, true)
  return new Blob([head, new Uint8Array(samples).fill(128)], { type: 'audio/wav' })
}

test('a voice message plays on while its player is unmounted, until its page closes', async () => {
  const player = <SoundPlayerX name="1" source={silence()} />
  const screen = await render(player)
  await screen.getByRole('button').click()
  await expect.element(screen.getByRole('button', { name: 'pause' })).toBeVisible()

  await screen.rerender(<p />)
  await screen.rerender(player)
  await expect.element(screen.getByRole('button', { name: 'pause' })).toBeVisible()
  endVoices()
  await expect.element(screen.getByRole('button', { name: 'play' })).toBeVisible()
})

test('a voice message pauses for a video, and can be resumed after it', async () => {
  const film = new Blob([await makeFilm(mediabunny, { seconds: 1 })], { type: 'video/mp4' })
  const player = <SoundPlayerX key="voice" name="2" source={silence()} />
  const screen = await render([player])
  await screen.getByRole('button').click()
  await expect.element(screen.getByRole('button', { name: 'pause' })).toBeVisible()
  await screen.rerender([player, <ChewieVideoPlayer key="film" source={film} />])
  await expect.element(screen.getByRole('button', { name: 'play' })).toBeVisible()
  await screen.rerender([player])
  await screen.getByRole('button').click()
  await expect.element(screen.getByRole('button', { name: 'pause' })).toBeVisible()
})

test('a voice message that couldn’t load offline plays once there is a connection', async () => {
  const name = 'assets/sounds/constellation.wav'
  const block = (urls: string[]) => cdp().send('Network.setBlockedURLs', { urls })
  await cdp().send('Network.enable')
  await block([`*${name}*`])
  const screen = await render(<SoundPlayerX source={`${location.origin}/${name}?new`} />)
  await screen.getByRole('button').click()
  await expect.element(screen.getByRole('button', { name: 'play' })).toBeVisible()

  await block([])
  await screen.getByRole('button').click()
  await expect.element(screen.getByRole('button', { name: 'pause' })).toBeVisible()
})
