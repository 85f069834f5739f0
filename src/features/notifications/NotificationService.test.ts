import { expect, test } from 'vitest'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { NotificationService } from './NotificationService'

const service = new NotificationService()

test('notifications can be listed, read and cleared, and the unread count on the icon follows', async () => {
  const { cloud } = await signedInApp()
  const unreadOnIcon = () =>
    cloud.documents.get(['prod', 'prod', 'users', '+15550001'])?.unreadsysnotif
  const body = () => cloud.journal.entries('rest').at(-1)?.body

  const { data: page } = await service.getUserNotifications(1)
  expect(cloud.journal.entries('rest').at(-1)).toMatchObject({
    path: '/api/notif',
    query: { usertoken: 'adult-anna.berg', pagenum: '1', pagesize: '10' },
  })
  expect(page?.data).toHaveLength(10)
  expect(page?.unreadCount).toBe(5)
  expect(unreadOnIcon()).toBe(5)
  expect(page?.data?.map(({ notifType }) => notifType).slice(0, 6)).toEqual([
    'post',
    'nuclearFamily',
    'childTransfer',
    'addFriend',
    'emergency',
    'heartRate',
  ])
  const [post, , transfer, friend, emergency] = page!.data!
  expect(post?.data).toMatchObject({ images: [expect.stringMatching(/\.jpg$/)] })
  expect(transfer?.childtransfer).toMatchObject({
    requestor: { name: 'Ben Berg', phone: '+15550002' },
    child: { name: 'Emma', token: 'child-emma.berg' },
  })
  expect(friend).toMatchObject({ isread: false, addrel: { requestor: { name: 'Emil Roth' } } })
  expect(emergency?.emergencydata).toMatchObject({ senderusername: 'mia.berg', longitude: 103 })
  const second = await service.getUserNotifications(2)
  expect(second.data?.data?.map(({ notifType }) => notifType)).toEqual(['update', 'system'])

  await service.updateNotification(post!.id, 'singleClear')
  expect(body()).toMatchObject({ notifid: post!.id, isread: true })
  expect(unreadOnIcon()).toBe(4)
  await service.deleteNotification(friend!.id, 'singleClear')
  expect(unreadOnIcon()).toBe(3)
  await service.updateNotification(undefined, 'bulkClear')
  expect(body()).toEqual({ isread: true, langID: 'en', token: 'adult-anna.berg' })
  await service.updateNotification(undefined, 'readAll')
  expect((await service.getUserNotifications(1, { pageSize: 1 })).data).toMatchObject({
    data: [{ isread: true }],
    unreadCount: 0,
  })
  await service.deleteNotification(undefined, 'bulkClear')
  expect(body()).not.toHaveProperty('notifid')
  expect((await service.getUserNotifications(1)).data?.data).toEqual([])
})
