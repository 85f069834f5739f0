import type { Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import type { LocalCloud } from '../../local-cloud/LocalCloud'
import {
  groupMessagesPath,
  groupPath,
  groups,
  messagesPath,
  roomPath,
  rooms,
} from '../../local-cloud/paths'
import { messages, openChat, says, send, write } from './chatting'
import { encoded, roomOf } from '../phone/documents'
import { makeGroup } from '../groups/makeGroup'
import { Phone } from '../phone/Phone'
import { startCloud } from '../phone/startCloud'

const [anna, ben, carla, mia] = ['+15550001', '+15550002', '+4915550003', 'mia.berg']

/** All message documents with this content, in any chat. */
function copiesOf({ documents }: LocalCloud, content: unknown) {
  const chats = [
    ...documents.list(rooms).map(({ id }) => ({ id, path: messagesPath(id) })),
    ...documents.list(groups).map(({ id }) => ({ id, path: groupMessagesPath(id) })),
  ]
  return chats.flatMap(({ id, path }) =>
    documents
      .list(path)
      .filter(({ data }) => data.content === content)
      .map(({ data }) => ({ id, data })),
  )
}

/** Forwards a message to the chats with these names. */
async function forward(phone: Phone, message: Locator, ...names: string[]) {
  await message.click({ button: 'right' })
  await phone.tap('Forward')
  for (const name of names) await phone.page.getByRole('checkbox', { name }).click()
  await phone.page.getByRole('heading', { name: 'Forward to' }).waitFor()
  await phone.tap('Send')
}

test('a reply is forwarded to two people and a group, without the message it replies to', async () => {
  const cloud = await startCloud()
  const groupId = makeGroup(cloud, 'Summer trip', [anna, ben, mia])
  const room = roomOf(cloud, anna, carla)
  // Both have hidden their chat.
  const hidden = { [`${carla}-isDeleted`]: true, [`${anna}-isDeleted`]: true }
  cloud.documents.merge(roomPath(room), hidden)
  const presence = () => [
    cloud.documents.get(roomPath(room))![carla],
    cloud.documents.get(groupPath(groupId))![anna],
  ]
  const before = presence()
  const phone = await Phone.open(cloud, { owner: cloud.family.adults[0] })
  await openChat(phone, /^Ben Berg/)
  await says(phone, /./).last().click({ button: 'right' })
  await phone.tap('Reply')
  await send(phone, 'At the lake')

  await forward(phone, says(phone, 'At the lake').last(), 'Carla Stern', 'Mia', 'Summer trip')
  await phone.page.getByText('Sent', { exact: true }).waitFor()
  await says(phone, 'At the lake').waitFor()

  const copies = copiesOf(cloud, encoded('At the lake')).filter(({ data }) => data.isForward)
  expect(copies.map(({ id }) => id).toSorted()).toEqual(
    [groupId, room, `${anna}-${mia}`].toSorted(),
  )
  const plain = { isReply: false, replyToMsgDoc: null, sname: 'Anna Berg', type: 0 }
  const noPost = { imagePost: '', postID: '' }
  for (const { data } of copies) expect(data).toMatchObject({ ...plain, ...noPost })
  const times = copies.map(({ data }) => data.timestamp)
  expect(new Set(times).size).toBe(3)
  // The app reports every message, since only the server knows who wears a watch.
  const told = () =>
    cloud.journal
      .requestsTo('/api/user/child/mqttchatnotif')
      .map(({ body }) => (body as { timestamp: number }).timestamp)
  await expect.poll(told).toEqual(expect.arrayContaining(times))
  expect(presence()).toEqual(before)
  expect(cloud.documents.get(roomPath(room))).toMatchObject({
    [`${carla}-isDeleted`]: false,
    [`${anna}-isDeleted`]: false,
  })
})

test('a picture that is deleted for everyone stays in the chats it was forwarded to', async () => {
  const cloud = await startCloud()
  const [hers, his] = await Phone.ofBothParents(cloud)
  await Promise.all([openChat(hers, /^Ben Berg/), openChat(his, /^Anna Berg/)])
  await hers.tap('Camera')
  await hers.tap('Take a photo')
  await hers.tap('Use this picture')
  const photos = (phone: Phone) => messages(phone).getByRole('img', { name: 'Photo' })
  const photo = (phone: Phone) => {
    const picture = phone.page.getByRole('img', { name: 'Photo' })
    return messages(phone).getByRole('group').filter({ has: picture }).first()
  }
  await photos(his).waitFor()
  for (const phone of [hers, his]) {
    await photo(phone).click({ button: 'right' })
    await phone.tap('Reply')
    await write(phone, `So nice, says ${phone === hers ? 'she' : 'he'}`)
  }
  await Promise.all([says(his, /says she/).waitFor(), says(hers, /says he/).waitFor()])
  await forward(hers, photo(hers), 'Carla Stern')
  await hers.page.getByText('Sent', { exact: true }).waitFor()

  await photo(hers).click({ button: 'right' })
  await hers.tap('Delete for everyone')
  for (const phone of [hers, his]) {
    const said = says(phone, 'This message was deleted')
    await expect.poll(() => said.count()).toBe(3)
    expect(await photos(phone).count()).toBe(0)
  }
  // Somebody has replied while offline, without knowing that the picture was deleted.
  const between = messagesPath(`${anna}-${ben}`)
  const { data } = cloud.documents.list(between).at(-1)!
  const replyToMsgDoc = { ...(data.replyToMsgDoc as object), sd: false, rd: false }
  const timestamp = Number(data.timestamp) + 2
  cloud.documents.set([...between, String(timestamp)], { ...data, timestamp, replyToMsgDoc })
  for (const phone of [hers, his]) {
    const said = says(phone, 'This message was deleted')
    await expect.poll(() => said.count()).toBe(4)
  }

  await hers.tap('Back')
  await openChat(hers, /^Carla Stern/)
  await says(hers, 'Forwarded').waitFor()
  const isSeen = () => photos(hers).evaluate((img: HTMLImageElement) => img.naturalWidth > 99)
  await expect.poll(isSeen).toBe(true)
})
