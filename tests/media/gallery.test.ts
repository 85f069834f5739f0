import { expect, test } from 'vitest'
import { messages, openChat } from '../chats/chatting'
import { keepToasts } from '../phone/keepToasts'
import { Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'

test('the gallery of a chat shows and saves pictures and videos, except deleted ones', async () => {
  const cloud = await startCloud()
  const phone = await Phone.open(cloud, { owner: cloud.family.adults[0] })
  const { page } = phone
  const openNewest = (kind: 'Photo' | 'Video') =>
    messages(phone).getByRole('img', { name: kind }).last().click()
  const sentAt = page
    .locator('header')
    .last()
    .getByText(/, \d\d:\d\d$/)
  const screen = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...places: number[]) => {
    const touchPoints = places.map((x) => ({ x, y: 300 }))
    return screen.send('Input.dispatchTouchEvent', { type, touchPoints })
  }
  const swipe = async () => {
    await touch('touchStart', 320)
    for (let x = 300; x >= 60; x -= 20) {
      await touch('touchMove', x)
      // A busy page would get all moves at once, which is no swipe.
      await page.evaluate(() => new Promise(requestAnimationFrame))
    }
    await touch('touchEnd')
  }
  /** Swipes until the page turns, since a dialog that is still fading out catches the swipe. */
  const turnPage = async () => {
    const before = await sentAt.textContent()
    const hasTurned = async () => {
      await swipe()
      await page.waitForTimeout(1500)
      return (await sentAt.textContent()) !== before
    }
    await expect.poll(hasTurned).toBe(true)
  }
  const toasts = await page.evaluateHandle(keepToasts)
  const save = async (told: string) => {
    await phone.tap('Save to photos')
    await expect.poll(() => toasts.jsonValue()).toContain(told)
    await page.getByRole('dialog').waitFor({ state: 'hidden' })
    return phone.lastSaved()
  }
  await openChat(phone, /^Emma/)

  await openNewest('Video')
  const film = page.locator('video')
  const isPlaying = () =>
    film.evaluate(({ currentTime, videoWidth }: HTMLVideoElement) => currentTime > 0 && videoWidth)
  await expect.poll(isPlaying).toBe(640)
  const savedFilm = await save('Successfully downloaded the video')
  expect(savedFilm).toEqual(cloud.files.get('samples/goal.mp4'))

  await turnPage()
  const savedPicture = await save('Successfully downloaded image')
  expect(savedPicture).toEqual(cloud.files.get('samples/team.jpg'))
  expect(await film.count()).toBe(0)

  // Her own newest picture is between two of Emma's.
  await turnPage()
  const own = await sentAt.textContent()
  await phone.tap('Close')
  const scroll = (way: number) => messages(phone).evaluate((list, y) => list.scrollBy(0, y), way)
  const photo = messages(phone).getByRole('group', { name: 'You Photo' }).last()
  while ((await photo.count()) === 0) await scroll(-300)
  await photo.click({ button: 'right' })
  await phone.tap('Delete for everyone')
  await messages(phone).getByText('This message was deleted').waitFor()
  await scroll(1e6)
  await openNewest('Photo')
  await turnPage()
  expect(await sentAt.textContent()).not.toBe(own)
  await film.waitFor()
})
