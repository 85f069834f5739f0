import { expect, test } from 'vitest'
import { messagesPath } from '../../local-cloud/paths'
import { messages } from '../chats/chatting'
import { roomOf } from '../phone/documents'
import { Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'
import { makeFilmFile } from './filmStudio'
import { share } from './share'

/** Lets Anna send Ben a video of about 6 MB, and stops at the last tap. */
async function shareLargeFilm() {
  const cloud = await startCloud()
  // Only browsers get files from other apps.
  const phone = await Phone.open(cloud, { owner: cloud.family.adults[0]!, isInBrowser: true })
  // Sound that isn't compressed makes a large file quickly.
  const { buffer } = await makeFilmFile(phone.page, { seconds: 30, sound: 'pcm-f32' })
  await share(phone, cloud, [['video.mp4', 'video/mp4', buffer]])
  await phone.tap('Chat')
  await phone.tap('Continue')
  await phone.page.getByRole('checkbox', { name: 'Ben Berg' }).click()
  const { connection } = phone
  const before = connection.sent
  const films = () =>
    cloud.documents
      .list(messagesPath(roomOf(cloud, '+15550001', '+15550002')))
      .filter(({ data }) => data.type === 2)
  /** Breaks the connection again and again while `work` runs. */
  const breakEvery = async (ms: number, work: () => Promise<unknown>) => {
    const breaks = setInterval(() => {
      connection.cut()
      connection.restore()
    }, ms)
    await work().finally(() => clearInterval(breaks))
  }
  return {
    phone,
    connection,
    films,
    breakEvery,
    size: buffer.length,
    sent: () => connection.sent - before,
  }
}

test('a large video arrives over a connection that keeps breaking, and is sent about once', async () => {
  const { phone, connection, films, breakEvery, size, sent } = await shareLargeFilm()
  connection.uploadLimit = 500_000
  await phone.tap('Continue')
  await breakEvery(4000, () => expect.poll(() => films().length, { timeout: 120_000 }).toBe(1))
  expect(sent()).toBeLessThan(1.5 * size)
})

test('a video that doesn’t get ahead is given up, and a retry sends only what is missing', async () => {
  const { phone, connection, films, breakEvery, size, sent } = await shareLargeFilm()
  connection.uploadLimit = 500_000
  await phone.tap('Continue')
  await expect.poll(sent).toBeGreaterThan(0.6 * size)
  connection.uploadLimit = 100_000
  const notSent = messages(phone).getByRole('button', { name: 'Not sent' })
  await breakEvery(1500, async () => {
    await phone.page
      .getByText('Not sent: your connection keeps breaking')
      .waitFor({ timeout: 90_000 })
  })
  connection.uploadLimit = 500_000
  await notSent.click()
  await phone.tap('Retry')
  await expect.poll(() => films().length).toBe(1)
  expect(sent()).toBeLessThan(1.5 * size)
})

test('a video that is being sent is sent once, however often the user retries, and not at all once it is deleted', async () => {
  const { phone, connection, films, size, sent } = await shareLargeFilm()
  connection.uploadLimit = 200_000
  await phone.tap('Continue')
  await expect.poll(sent).toBeGreaterThan(300_000)
  const film = messages(phone)
    .getByRole('group')
    .filter({ has: phone.page.getByRole('img', { name: 'Video' }) })
    .last()
  await film.click({ button: 'right' })
  await phone.tap('Retry')
  const start = sent()
  await phone.page.waitForTimeout(3000)
  // A second upload would have its own connection, and be as fast as the first.
  expect(sent() - start).toBeLessThan(900_000)
  await film.click({ button: 'right' })
  await phone.tap('Delete')
  await film.waitFor({ state: 'detached' })
  connection.uploadLimit = undefined
  await phone.page.waitForTimeout(3000)
  expect(sent()).toBeLessThan(0.9 * size)
  expect(films()).toEqual([])
})
