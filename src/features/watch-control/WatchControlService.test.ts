import { expect, test } from 'vitest'
import { find } from '@/core/registry'
import { expectChangeOf } from '@/platform/http/testing/expectChangeOf'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { WatchControlService, type ControlType } from './WatchControlService'

const anna = 'adult-anna.berg'
const imei = '860000000000011'
const times = { fromhour: 22, fromminute: 0, tohour: 6, tominute: 30 }
const days = '0,6'
const slot = { ...times, days }
const place = { longitude: 103.8, latitude: 1.34, radius: 500, colorcode: 'ff2196f3' }
const zone = { ...times, ...place, days }
const service = new WatchControlService()

test('switching an alarm off sends no other values, and leaves them unchanged', async () => {
  const { cloud } = await signedInApp()
  const [alarm] = (await service.getAlarm(imei)).dataList
  const { id, label } = alarm as { id: number; label: string }
  expect(await service.updateAlarm({ id, imei, label, isactive: false })).toMatchObject({
    success: true,
  })
  expect(cloud.journal.entries('rest').at(-1)).toMatchObject({
    method: 'PUT',
    body: { id: '1', imei, label: 'Get up', isactive: 'false' },
    files: [],
  })
  expect(Object.keys(cloud.journal.entries('rest').at(-1)?.body as object)).toHaveLength(4)
  expect((await service.getAlarm(imei)).dataList).toEqual([{ ...alarm, isactive: false }])
})

test('an alarm has a ringtone or a recording', async () => {
  const { cloud } = await signedInApp()
  const alarm = { imei, label: 'Tea', hour: 16, minute: 5, days: '1,3' }
  await service.createAlarm(alarm)
  expect(cloud.journal.entries('rest').at(-1)).toMatchObject({ files: [] })
  expect(cloud.journal.entries('rest').at(-1)?.body).toEqual({
    ...alarm,
    hour: '16',
    minute: '5',
    isactive: 'true',
  })
  const created = async () => (await service.getAlarm(imei)).dataList[1]!
  expect(await created()).toMatchObject({ hour: 16, dayint: '1,3', isactive: true, ringtone: '' })

  const change = { id: (await created()).id!, imei, label: 'Tea' }
  await service.updateAlarm({ ...change, sound: new File(['moo'], 'cow.aac') })
  expect(cloud.journal.entries('rest').at(-1)).toMatchObject({
    body: { displaytitle: '' },
    files: ['voicealarm'],
  })
  const voice = await fetch((await created()).voicealarm!)
  expect(voice.headers.get('content-type')).toBe('application/octet-stream')
  expect(await voice.text()).toBe('moo')
  await service.updateAlarm({ ...change, ringtone: 'apex' })
  expect(await created()).toMatchObject({ ringtone: 'apex', voicealarm: '', hour: 16 })
})

const entry = { imei, label: 'Weekend' }
test.each([
  {
    list: 'classmode',
    create: () => service.createClassMode({ ...entry, ...slot }),
    sent: { ...entry, ...slot, isactive: true },
    update: (id: number) => service.updateClassMode({ ...entry, id, isactive: false }),
    change: { isactive: false },
    read: () => service.getClassMode(imei),
    remove: () => service.deleteClassMode(imei, 'Weekend'),
  },
  {
    list: 'tracking',
    create: () => service.createTrackingMode({ ...entry, ...slot, interval: 15 }),
    sent: { ...entry, ...times, interval: 15, days, isactive: true },
    update: (id: number) => service.updateTrackingMode({ ...entry, id, interval: 20 }),
    change: { interval: 20 },
    read: () => service.getTrackingMode(imei),
    remove: () => service.deleteTrackingMode(imei, 'Weekend'),
  },
  {
    list: 'safezone',
    create: () => service.createSafeZone({ ...entry, ...zone }),
    sent: { ...entry, ...zone, isactive: true },
    update: (id: number) => service.updateSafeZone({ ...entry, ...zone, id, radius: 900 }),
    change: { ...zone, radius: 900 },
    read: () => service.getSafeZone(imei),
    remove: () => service.deleteSafeZone(imei, 'Weekend'),
  },
])('$list: created, changed, read and deleted', async (call) => {
  const { cloud } = await signedInApp()
  const lastBody = () => {
    const { langID, token, ...body } = Object(cloud.journal.entries('rest').at(-1)?.body)
    expect({ langID, token }).toEqual({ langID: 'en', token: anna })
    return body
  }
  const before = (await call.read()).dataList
  expect(await call.create()).toMatchObject({ success: true })
  expect(lastBody()).toEqual(call.sent)
  expect(Object.keys(lastBody())).toEqual(Object.keys(call.sent))
  expect(await call.create()).toMatchObject({ message: 'There is already an entry "Weekend"' })

  const created = (await call.read()).dataList.at(-1)!
  const { days: _days, ...values } = call.sent
  expect(created).toMatchObject({ ...values, dayint: days })
  await call.update(created.id!)
  expect(lastBody()).toEqual({ id: created.id, ...entry, ...call.change })
  const { days: _sent, ...change } = { days: '', ...call.change }
  expect((await call.read()).dataList.at(-1)).toEqual({ ...created, ...change })

  expect(await call.remove()).toMatchObject({ success: true })
  expect(lastBody()).toEqual(entry)
  expect((await call.read()).dataList).toEqual(before)
})

test('adds to the whitelist and deletes from it', async () => {
  const emmasWatch = '860000000000013'
  await signedInApp()
  await service.createWhiteList(emmasWatch, 'Grandma', '+15550042')
  expect((await service.getWhiteList(emmasWatch)).dataList.at(-1)).toEqual({
    id: 3,
    imei: emmasWatch,
    label: 'Grandma',
    phonenumber: '+15550042',
  })
  await service.deleteWhiteList(emmasWatch, 'Grandma')
  expect((await service.getWhiteList(emmasWatch)).dataList).toHaveLength(2)
})

test.each<[ControlType, { unitSettingId?: number; value?: boolean }, object, object]>([
  ['forbidShutdown', { value: true }, { forbidshutdown: true }, { forbidshutdown: true }],
  ['dataCallOnly', { value: true }, { datacallonly: true }, { datacallonly: true }],
  ['tiltWake', {}, { tiltwake: false }, { tilwake: false }],
  ['watchRemoval', { value: true }, { watchremovalalert: true }, { watchremovalalert: true }],
  ['UnitSetting', { unitSettingId: 2 }, { unitsettingid: 2 }, { unitsetting: 'Imperial' }],
  ['updateOta', { value: false }, { needupdate: true }, { needupdate: true }],
])('%s sends only its own key', async (type, given, sent, kept) => {
  const { cloud } = await signedInApp()
  expect(await service.updateWatchControl(type, imei, given)).toMatchObject({ success: true })
  expectChangeOf(imei, sent, cloud)
  expect(cloud.family.watch(imei)).toMatchObject(kept)
})

test('reads the units, restarts a watch and registers one for the new system', async () => {
  const { cloud } = await signedInApp()
  expect((await service.getUnitSetting()).dataList[0]).toEqual({
    id: 1,
    unitsetting: 'Metric',
    isactive: true,
  })
  expect(await service.updateRestartWatch(imei)).toMatchObject({ success: true })
  expect(cloud.journal.entries('rest').at(-1)?.body).toMatchObject({
    restartdevice: expect.stringMatching(/^\d{13}$/),
  })
  find('Session').keep({ email: 'a@b.c' })
  const old = { imei: '123456789012345', model: 'V5', country: 'Germany' }
  expect(await service.migrateImei(old)).toMatchObject({ success: true })
  expect(cloud.journal.entries('rest').at(-1)?.body).toMatchObject({ ...old, email: 'a@b.c' })
  expect(await service.migrateImei({ ...old, imei: '12' })).toMatchObject({ success: false })
})
