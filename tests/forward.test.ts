import { expect, test } from 'vitest'
import type { LocalCloud } from '../local-cloud/LocalCloud'
import { messages, openChat, says, write } from './chatting'
import { makeGroup } from './makeGroup'
import { Phone } from './Phone'
import { startCloud } from './startCloud'

const root = ['prod', 'prod']
const [anna, ben, carla, mia] = ['+15550001', '+15550002', '+4915550003', 'mia.berg']

/** Every message document with this content, whatever chat it lies in. */
function copiesOf({ documents }: LocalCloud, content: unknown) {
  const rooms = documents.list([...root, 'messages']).map(({ id }) => ['messages', id, id])
  const groups = documents.list([...root, 'groups']).map(({ id }) => ['groups', id, 'groupChats'])
  return [...rooms, ...groups].flatMap(([kind = '', id = '', messagesOf = '']) =>
    documents
      .list([...root, kind, id, messagesOf])
      .filter(({ data }) => data.content === content)
      .map(({ data }) => ({ id, data })),
  )
}

const encoded = (text: string) => Buffer.from(text).toString('base64')

/** Opens the menu of a message and chooses who gets a copy. */
async function forward(phone: Phone, text: string, ...names: string[]) {
  await says(phone, text).last().click({ button: 'right' })
  await phone.tap('Forward')
  for (const name of names) await phone.page.getByRole('checkbox', { name }).click()
  await phone.page.getByRole('heading', { name: 'Forward to' }).waitFor()
  await phone.tap('Send')
}

test('an answer is forwarded to two people and a group, without what it answers', async () => {
  const cloud = await startCloud()
  const groupId = makeGroup(cloud, 'Summer trip', [anna, ben, mia])
  const room = cloud.documents.list([...root, 'messages']).find(({ id }) => id.includes(carla))!.id
  cloud.documents.merge([...root, 'messages', room], { [`${carla}-isDeleted`]: true })
  const presence = () => [
    cloud.documents.get([...root, 'messages', room])![carla],
    cloud.documents.get([...root, 'groups', groupId])![anna],
  ]
  const before = presence()
  const phone = await Phone.open(cloud, { owner: cloud.family.adults[0] })
  await openChat(phone, /^Ben Berg/)
  await says(phone, /./).last().click({ button: 'right' })
  await phone.tap('Reply')
  await write(phone, 'At the lake')
  await messages(phone)
    .getByRole('img', { name: 'Waiting to be sent' })
    .waitFor({ state: 'detached' })

  await forward(phone, 'At the lake', 'Carla Stern', 'Mia', 'Summer trip')
  await phone.page.getByText('Sent', { exact: true }).waitFor()
  await says(phone, 'At the lake').waitFor()

  const copies = copiesOf(cloud, encoded('At the lake')).filter(({ data }) => data.isForward)
  expect(copies.map(({ id }) => id).toSorted()).toEqual(
    [groupId, room, `${anna}-${mia}`].toSorted(),
  )
  const plain = { isReply: false, replyToMsgDoc: null, sname: 'Anna Berg', type: 0 }
  for (const { data } of copies) expect(data).toMatchObject(plain)
  expect(presence()).toEqual(before)
  expect(cloud.documents.get([...root, 'messages', room])).toMatchObject({
    [`${carla}-isDeleted`]: false,
  })
})
