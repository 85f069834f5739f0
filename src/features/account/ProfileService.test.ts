import { expect, test } from 'vitest'
import { find } from '@/core/registry'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import type { UserModel } from '@/platform/settings/UserModel'
import { ProfileService } from './ProfileService'

const anna = 'adult-anna.berg'

test("the push token is sent with the phone's id", async () => {
  const { cloud } = await signedInApp()
  await new ProfileService().updateNotificationToken('push-1')
  expect(cloud.journal.entries('rest').at(-1)).toMatchObject({
    method: 'PUT',
    path: '/api/user/',
    body: {
      notificationToken: 'push-1',
      imei: 'phone-of-anna',
      btmac: 'phone-of-anna',
      os: 'android',
    },
  })
  expect(cloud.family.adults[0]?.notificationToken).toBe('push-1')
})

test("a child's phone sends its push token to the child's record", async () => {
  const { cloud } = await signedInApp({ adultChild: false })
  const mia = cloud.family.child('child-mia.berg')!
  Object.assign(find('LocalStorage'), { accessToken: mia.token })
  find('Session').keep(mia as unknown as UserModel)
  await new ProfileService().updateNotificationToken('push-2')
  expect(cloud.journal.entries('rest').at(-1)).toMatchObject({ path: '/api/user/child/' })
  expect(mia).toMatchObject({ notificationToken: 'push-2', name: 'Mia' })
})

test('the language is sent without dashes', async () => {
  const { cloud } = await signedInApp()
  expect(await new ProfileService().updateSelectedLanguage('zh-cn')).toMatchObject({
    success: true,
  })
  expect(cloud.journal.entries('rest').at(-1)).toMatchObject({
    body: { selectedtranslation: 'zhcn' },
  })
})

test("sends the state of a child's phone, the screen time and the debug log", async () => {
  const { cloud } = await signedInApp()
  const service = new ProfileService()
  const last = () => cloud.journal.entries('rest').at(-1)
  const phone = { imei: 'phone-of-leo', battery: 41, latitude: 1.34, longitude: 103.8 }
  expect(await service.updateDevice(phone)).toMatchObject({ success: true })
  expect(last()?.body).toEqual({ ...phone, devicetype: 'PHONE', langID: 'en', token: anna })
  expect(await service.updateDevice({ imei: phone.imei, battery: 40 })).toMatchObject({
    success: true,
  })
  await service.updateDevice({ ...phone, accuracy: 8 })
  expect(last()?.body).toMatchObject({ locationaccuracy: 8 })

  expect(await service.updateScreenTime(90)).toMatchObject({ success: true })
  expect(last()?.body).toMatchObject({ usertoken: anna, iswatch: false, isadult: true })
  expect(await service.uploadLogFile(new Blob(['all well']))).toMatchObject({ success: true })
  expect(last()).toMatchObject({ body: { imei: 'phone-of-anna' }, files: ['logfile'] })
})

test('the position of a phone can be cleared', async () => {
  const { cloud } = await signedInApp()
  await new ProfileService().clearPhoneLocation('phone-of-leo')
  expect(cloud.journal.entries('rest').at(-1)?.body).toMatchObject({
    longitude: 0,
    latitude: 0,
    devicetype: 'PHONE',
  })
  expect(cloud.documents.get(['prod', 'prod', 'device', 'phone-of-leo'])).toMatchObject({
    longitude: 0,
    latitude: 0,
  })
})

test('Google and Facebook accounts are linked and unlinked', async () => {
  const { cloud } = await signedInApp()
  const service = new ProfileService()
  await service.createLinkedAcc('anna-2', 'F', 'anna@example.org')
  expect(cloud.journal.entries('rest').at(-1)?.body).toMatchObject({ accountavatar: '' })
  expect((await service.getLinkedAcc()).dataList[1]).toEqual({
    id: 2,
    createdAt: expect.any(String),
    updatedAt: expect.any(String),
    usertoken: anna,
    usertype: 'PARENT',
    accounttype: 'F',
    accountid: 'anna-2',
    accountemail: 'anna@example.org',
    accountavatar: '',
  })
  expect(await service.deleteLinkedAcc('anna-2', 'F')).toMatchObject({ success: true })
  expect(await service.deleteLinkedAcc('anna-2', 'F')).toMatchObject({ success: false })
  expect((await service.getLinkedAcc()).dataList).toHaveLength(1)
})
