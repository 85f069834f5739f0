import { expect, onTestFinished, test } from 'vitest'
import { LocalCloud } from '../LocalCloud'
import { messagesPath, roomPath, rooms as allRooms } from '../paths'

async function start() {
  const cloud = await LocalCloud.start()
  onTestFinished(() => cloud.stop())
  const rooms = () => cloud.documents.list(allRooms).map(({ id }) => id)
  return { cloud, rooms }
}

test('two friends have one room, no matter who added whom', async () => {
  const { cloud, rooms } = await start()
  const before = rooms()
  cloud.family.relations.relate('emil.roth', 'anna.berg', 2)
  cloud.family.relations.relate('anna.berg', 'emil.roth', 2)
  const fresh = rooms().filter((id) => !before.includes(id))
  expect(fresh).toEqual(['+15550005-+15550001'])
  expect(cloud.documents.get(roomPath(fresh[0]!))).toMatchObject({
    participants: ['+15550005', '+15550001'],
  })
})

test('only a new message in an unmuted chat sends a push message', async () => {
  const { cloud } = await start()
  const room = '+15550001-+15550002'
  expect(cloud.documents.list(messagesPath(room))).toHaveLength(45)
  const message = { from: '+15550001', to: '+15550002', sname: 'Anna', content: 'SGk=', type: 0 }
  const write = (id: string) => cloud.documents.merge([...messagesPath(room), id], message)
  write('1')
  write('1')
  cloud.documents.merge(roomPath(room), { '+15550002-muted': true })
  write('2')
  const pushes = cloud.journal.entries('push')
  expect(pushes).toHaveLength(1)
  expect(pushes[0]).toMatchObject({
    to: '+15550002',
    message: {
      data: { peerid: '+15550001' },
      notification: { title: 'Anna', body: 'Hi' },
    },
  })
})
