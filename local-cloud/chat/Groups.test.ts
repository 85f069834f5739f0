import { expect, onTestFinished, test } from 'vitest'
import { LocalCloud } from '../LocalCloud'
import { groupMessagesPath, groupPath, groups } from '../paths'

test('a group message is pushed to all members except its sender and those who have muted the group', async () => {
  const cloud = await LocalCloud.start()
  onTestFinished(() => cloud.stop())
  const { id } = cloud.documents.list(groups).find(({ data }) => data.name === 'Frogs football')!
  const [anna, carla, gus] = ['+15550001', '+4915550003', '+15550007']
  cloud.documents.merge(groupPath(id), { muted: [carla] })
  const write = (sendby: string, message: object) =>
    cloud.documents.set([...groupMessagesPath(id), `7--${sendby}`], { sendby, ...message })
  write(gus, { type: 0, sname: 'Gus', content: Buffer.from('No training').toString('base64') })
  write(anna, { type: 'removedleft', content: 'Anna left' })

  const pushes = cloud.journal.entries('push')
  expect(pushes.map(({ to }) => to)).toEqual([anna, '+15550002', 'leo.berg'])
  expect(pushes[0]).toMatchObject({
    message: {
      data: { groupid: id, sendby: gus },
      notification: { title: 'Frogs football', body: 'Gus: No training' },
    },
  })
})
