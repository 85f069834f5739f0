import { expect, test } from 'vitest'
import { chatFiguresPath, userPath } from '../../local-cloud/paths'
import type { Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'
import { anna, ben, expectSilence, lastCall, missedCalls, annaInChat, openMedia } from './calling'

/** How many colour values of a 48 × 64 px picture change within half a second. */
const movement = ({ page }: Phone) =>
  page
    .locator('video')
    .first()
    .evaluate(async (screen: HTMLVideoElement) => {
      const canvas = new OffscreenCanvas(48, 64).getContext('2d', { willReadFrequently: true })!
      const look = () => {
        canvas.drawImage(screen, 0, 0, 48, 64)
        return canvas.getImageData(0, 0, 48, 64).data
      }
      const before = look()
      await new Promise((resolve) => setTimeout(resolve, 500))
      return look().filter((value, index) => Math.abs(value - before[index]!) > 30).length
    })

/** The peak volume within a second, from 0 to 1. */
const loudness = ({ page }: Phone) =>
  page.locator('audio').evaluate(async (player: HTMLAudioElement) => {
    const context = new AudioContext()
    const meter = context.createAnalyser()
    context.createMediaStreamSource(player.srcObject as MediaStream).connect(meter)
    const wave = new Float32Array(meter.fftSize)
    let loudest = 0
    for (const end = performance.now() + 1000; performance.now() < end;) {
      meter.getFloatTimeDomainData(wave)
      loudest = Math.max(loudest, ...wave)
      await new Promise((resolve) => setTimeout(resolve, 20))
    }
    await context.close()
    return loudest
  })

test('in a video call both see and hear each other, also after the camera was turned off and switched', async () => {
  const cloud = await startCloud()
  const phone = await annaInChat(cloud, /^Ben Berg/)
  const { page } = phone
  await phone.tap('Video call')
  await page.getByText('00:00:0').waitFor()
  await expect.poll(() => movement(phone)).toBeGreaterThan(20)
  expect(await loudness(phone)).toBeGreaterThan(0.01)
  const { received } = cloud.calls.devices.get(ben)!
  await expect.poll(() => Math.min(received.audio, received.video)).toBeGreaterThan(20)

  await phone.tap('Mute microphone')
  await expect.poll(() => lastCall(cloud, anna, ben).records[0]!.ISMUTED).toBe(true)
  await phone.tap('Turn camera off')
  await expect.poll(() => openMedia(phone)).toEqual(['audio'])
  await phone.tap('Turn camera on')
  await expect.poll(() => openMedia(phone)).toEqual(['audio', 'video'])
  const camera = () => page.evaluate(() => opened.at(-1)!.label)
  const first = await camera()
  await phone.tap('Switch camera')
  await expect.poll(camera).not.toBe(first)
  const seen = received.video
  await expect.poll(() => received.video).toBeGreaterThan(seen + 20)

  await phone.tap('End call')
  await page.getByPlaceholder('Write a message').waitFor()
  await expectSilence(phone)
  await expect
    .poll(() => lastCall(cloud, anna, ben))
    .toMatchObject({
      records: [
        { STATUS: 'ended', ISJOINEDEVER: true, STARTED: expect.any(Date), ENDED: expect.any(Date) },
        { STATUS: 'ended', STARTED: expect.any(Date), ENDED: expect.any(Date) },
      ],
      isRinging: false,
    })
  expect(cloud.documents.get(userPath(anna))).toMatchObject({ videoCallMade: 1 })
  expect(cloud.documents.get(userPath(ben))).toMatchObject({ videoCallRecieved: 1 })
  expect(cloud.documents.get(chatFiguresPath)).toMatchObject({ videocallsmade: 1 })
  expect(missedCalls(cloud, anna, ben)).toEqual([])
})

test('a voice call can use the loudspeaker, and ends when the other side hangs up or a phone call is accepted', async () => {
  const cloud = await startCloud()
  cloud.calls.ringFor = 0
  // Only browsers let the app choose an output, and only there it learns of phone calls.
  const phone = await annaInChat(cloud, /^Ben Berg/, { isInBrowser: true })
  const { page } = phone
  await phone.tap('Voice call')
  await phone.tap('Loudspeaker')
  const output = () => page.locator('audio').evaluate((player: HTMLAudioElement) => player.sinkId)
  await expect.poll(output).not.toBe('')
  await phone.tap('Loudspeaker')
  await expect.poll(output).toBe('')
  expect(await openMedia(phone)).toEqual(['audio'])

  cloud.calls.hangUp(ben)
  await page.getByText('Call ended').waitFor()
  await expectSilence(phone)
  await phone.tap('Close')

  await phone.tap('Voice call')
  await page.getByText('00:00:0').waitFor()
  const accept = (time: number) =>
    page.evaluate((detail) => {
      dispatchEvent(new CustomEvent('onCallAccepted', { detail }))
    }, time)
  // A phone call that was accepted before this call began is ignored.
  await accept(Date.now() - 60_000)
  await page.waitForTimeout(500)
  expect(await openMedia(phone)).toEqual(['audio'])
  await accept(Date.now())
  await page.getByText('00:00:0').waitFor({ state: 'detached' })
  await expectSilence(phone)
  await expect.poll(() => lastCall(cloud, anna, ben).isRinging).toBe(false)
})

test("a child's watch can be called from the map and from the child's page", async () => {
  const cloud = await startCloud()
  cloud.calls.ringFor = 0
  const phone = await annaInChat(cloud, /^Mia/)
  const { page } = phone
  await page.getByRole('heading', { name: 'Mia' }).click()
  await page.getByRole('button', { name: 'Edit profile' }).waitFor()
  await phone.tap('Video call')
  await page.getByText('00:00:0').waitFor()
  await phone.tap('End call')
  await phone.tap('Back')
  await phone.tap('Back')

  await page.getByRole('tab', { name: 'Home' }).click()
  await page.getByRole('button', { name: 'Mia', exact: true }).click({ scroll: 'none' })
  const card = page.getByRole('region', { name: 'Mia' })
  // Scrolling to a card that is still sliding in would move the map.
  await card.getByRole('button', { name: 'Voice call' }).click({ scroll: 'none' })
  await phone.tap('Internet call')
  await page.getByText('00:00:0').waitFor()
  await phone.tap('End call')
  const asked = cloud.journal.requestsTo('/callmsg/api/v1/call')
  const mia = { receiver_id: 'mia.berg', receiverwatchimei: '860000000000011' }
  expect(asked.map(({ body }) => body)).toEqual([
    expect.objectContaining({ ...mia, isvideocall: true }),
    expect.objectContaining({ ...mia, isvideocall: false }),
  ])
})
