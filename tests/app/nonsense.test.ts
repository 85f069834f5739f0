import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { expect, onTestFinished, test } from 'vitest'
import type { LocalCloud } from '../../local-cloud/LocalCloud'
import { devicePath, messagesPath, roomPath, userPath } from '../../local-cloud/paths'
import { messages, openChat, says } from '../chats/chatting'
import { encoded, roomOf } from '../phone/documents'
import { Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'

const anna = '+15550001'
const ben = '+15550002'

const noAddress = 'http://'
/** Too large for a date. */
const noTime = 9e15

/** Writes a message of Ben's phone, sent `age` ms ago. */
function say(cloud: LocalCloud, message: object, age: number) {
  const timestamp = Date.now() - age
  const room = roomOf(cloud, anna, ben)
  const document = {
    from: ben,
    to: anna,
    timestamp,
    type: 0,
    content: encoded(noAddress),
    ...message,
  }
  cloud.documents.set([...messagesPath(room), String(timestamp)], document)
  return document
}

test('an invalid picture, avatar or time breaks nothing else on the page', async () => {
  const cloud = await startCloud()
  const { family, documents } = cloud
  const mia = family.child('child-mia.berg')!
  mia.avatar = noAddress
  documents.merge(devicePath(mia.watches[0]!.imei), { timestampunix: String(noTime) })
  documents.merge(userPath(ben), { avatar: noAddress })
  const room = roomOf(cloud, anna, ben)
  documents.merge(roomPath(room), { [ben]: noTime })
  const picture = say(cloud, { type: 1 }, 40)
  say(cloud, { type: 7 }, 30)
  say(cloud, { isReply: true, replyToMsgDoc: picture }, 20)
  // An alarm, a custom message, knocks and their answers, a call, a contact card.
  for (let type = 8; type <= 14; type++) say(cloud, { type }, 25 - type)
  const answer = { mycontent: noAddress, timestamp_sender: noTime, isRead: true, isResponded: true }
  say(cloud, { type: 11, content: encoded(JSON.stringify(answer)) }, 25)
  const reactionEmoji = { [ben]: { emoji: noAddress, time: noTime } }
  say(cloud, { content: encoded('All is well'), reactionEmoji }, 10)

  const phone = await Phone.open(cloud, { owner: family.adults[0] })
  const { log } = phone
  const look = async () => {
    const { page } = phone
    await page.getByRole('button', { name: 'Mia', exact: true }).click({ scroll: 'none' })
    await page.getByRole('region', { name: 'Mia' }).getByText('Accurate to 100 m').waitFor()
    await openChat(phone, /^Ben Berg/)
    await says(phone, 'All is well').waitFor()
    await page.getByRole('button', { name: 'Reactions: 1' }).click()
    await page.locator('ion-modal.show-modal').getByText('Ben Berg').waitFor()
    expect(await page.getByText('Something went wrong').count()).toBe(0)
  }
  await look()
  await phone.restart()
  await look()
  expect(log.filter((line) => line.includes('RangeError'))).toEqual([])
})

test('no message can make the phone connect to a host that is not in the settings', async () => {
  const cloud = await startCloud()
  const asked: string[] = []
  const server = createServer(({ headers, url }, response) => {
    asked.push(`${headers.host?.split(':')[0]}${url}`)
    response.writeHead(200, { 'access-control-allow-origin': '*' }).end()
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  onTestFinished(() => void server.close())
  const { port } = server.address() as AddressInfo
  say(cloud, { type: 1, content: encoded(`http://localhost:${port}/other`) }, 30)
  say(cloud, { type: 7, content: encoded(`http://localhost:${port}/other`) }, 20)
  say(cloud, { type: 1, content: encoded(`http://127.0.0.1:${port}/listed`) }, 10)

  const phone = await Phone.open(cloud, { owner: cloud.family.adults[0] })
  await openChat(phone, /^Ben Berg/)
  const missing = messages(phone).locator('img[src*="not_available"]')
  await expect.poll(() => missing.count()).toBe(3)
  expect(asked).toEqual(['127.0.0.1/listed'])
})
