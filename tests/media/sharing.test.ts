import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { messagesPath } from '../../local-cloud/paths'
import { messages, openChat } from '../chats/chatting'
import { roomOf } from '../phone/documents'
import { Phone } from '../phone/Phone'
import { share } from './share'
import { startCloud } from '../phone/startCloud'

const sample = (name: string) => readFileSync(`local-cloud/family/samples/pictures/${name}`)

test('two videos that are shared at once arrive as two, and an unreadable file is named', async () => {
  const cloud = await startCloud()
  // Only browsers get files from other apps.
  const phone = await Phone.open(cloud, { owner: cloud.family.adults[0], isInBrowser: true })
  await openChat(phone, /^Ben Berg/)
  await phone.tap('Camera')
  await share(phone, cloud, [
    ['video.mp4', 'video/mp4', sample('goal.mp4')],
    ['broken.mp4', 'video/mp4', Buffer.from('no film')],
    ['video.mp4', 'video/mp4', sample('hop.mp4')],
  ])
  await phone.tap('Chat')
  await phone.tap('Continue')
  await phone.page.getByText('Please choose a user').waitFor()
  await phone.page.getByRole('checkbox', { name: 'Mia' }).click()
  await phone.page.getByRole('checkbox', { name: 'Ben Berg' }).click()
  await phone.tap('Continue')
  await phone.page.getByText("This can't be sent: broken.mp4").waitFor()
  await messages(phone).waitFor()

  const filmsIn = (peer: string) => {
    const sent = cloud.documents.list(messagesPath(roomOf(cloud, '+15550001', peer)))
    return sent.filter(({ data }) => data.type === 2).length
  }
  await expect.poll(() => filmsIn('+15550002')).toBe(2)
  expect(filmsIn('mia.berg')).toBe(0)
  // The page for sharing has replaced the camera.
  await phone.tap('Back')
  await phone.page.getByRole('tab', { name: 'Home' }).waitFor()

  const his = await Phone.open(cloud, { owner: cloud.family.adults[1] })
  await openChat(his, /^Anna Berg/)
  const film = his.page.locator('video')
  const playing = () =>
    film.evaluate(({ currentTime, videoWidth }: HTMLVideoElement) => currentTime > 0 && videoWidth)
  for (const [place, width] of [640, 360].entries()) {
    await messages(his).getByRole('img', { name: 'Video' }).nth(place).click()
    await expect.poll(playing).toBe(width)
    await his.tap('Close')
    // The gallery may have loaded older messages. The chat has to show the newest ones again.
    await expect
      .poll(() =>
        messages(his).evaluate((list) => list.scrollHeight - list.clientHeight - list.scrollTop),
      )
      .toBeLessThan(3)
  }
})
