import { expect, onTestFinished, test, vi } from 'vitest'
import { provide } from '@/core/registry'
import { expectChangeOf } from '@/platform/http/testing/expectChangeOf'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import type { NetworkTime } from '@/platform/NetworkTime'
import { ControlLocationService } from './ControlLocationService'

const mia = 'child-mia.berg'
const imei = '860000000000011'
const service = new ControlLocationService()
const now = expect.stringMatching(/^\d{13}$/) as string

test.each([
  ['refreshLocation', () => service.refreshLocation(imei), { refreshlocation: now }],
  ['updateLiveLocation', () => service.updateLiveLocation(imei, true), { livelocation: true }],
])('%s sends only its own value', async (_name, call, sent) => {
  const { cloud } = await signedInApp()
  expect(await call()).toMatchObject({ success: true })
  expectChangeOf(imei, sent, cloud)
})

test('a request to a watch has the right time although the phone’s clock is wrong', async () => {
  const { cloud } = await signedInApp()
  provide('NetworkTime', () => ({ now: () => 1_700_000_000_000 }) as NetworkTime)
  await service.refreshLocation(imei)
  expect(cloud.journal.entries('rest').at(-1)?.body).toMatchObject({
    refreshlocation: '1700000000000',
  })
})

test('a correction sends only the chosen place', async () => {
  const { cloud } = await signedInApp()
  await service.updateDeviceGeolocation({ latitude: 1.35, longitude: 103.82, city: 'Larkmere' })
  expect(cloud.journal.entries('rest').at(-1)?.body).toMatchObject({
    imei: '',
    oldlatitude: 0,
    oldlongitude: 0,
    newlatitude: 1.35,
    newlongitude: 103.82,
    newaddress: '',
    newcity: 'Larkmere',
    newcountry: '',
  })
})

test('the history lists positions, and the zones that the child entered or left', async () => {
  await signedInApp()
  const { dataList: days } = await service.getChildLocationDatesHistory(mia)
  expect(days.length).toBeGreaterThan(3)
  const { listDate = '', locHistory } = days[1]!
  const { dataList: way } = await service.getChildLocationHistory(mia, listDate.split('T')[0]!)
  expect(way).toHaveLength(locHistory!)
  expect(way[0]).toMatchObject({ imei, source: 'GPS', safezone: { id: 0 } })
  expect(way[0]!.geolocationtags).toMatchObject([{ label: 'Home', categoryid: 3 }])
  const events = way.filter(({ safezone }) => safezone?.id)
  expect(
    events.map(({ safezone, outofsafezone }) => [safezone?.label, outofsafezone]).slice(0, 2),
  ).toEqual([
    ['Home', true],
    ['School', false],
  ])
})

test.each([
  ['2026-01-05', '01:00'],
  ['2026-07-05', '02:00'],
  ['2027-10-31', '02:00'],
])(
  'the history of %s begins at midnight, also on the night of a clock change',
  async (day, timezone) => {
    vi.stubEnv('TZ', 'Europe/Berlin')
    vi.useFakeTimers({ now: new Date('2027-10-31T00:30'), toFake: ['Date'] })
    onTestFinished(() => void vi.useRealTimers().unstubAllEnvs())
    const { cloud } = await signedInApp()
    await service.getChildLocationHistory(mia, day)
    expect(cloud.journal.entries('rest').at(-1)?.query).toMatchObject({ timezone })
  },
)

test('a parent starts and ends sharing the child’s location', async () => {
  await signedInApp()
  const names = async () =>
    (await service.getLocationSharing(mia)).dataList.map(({ userfullname }) => userfullname)
  expect(await names()).toEqual(['Ben Berg', 'Carla Stern'])
  await service.deleteLocationSharing('adult-carla.stern', mia)
  expect(await names()).toEqual(['Ben Berg'])
  await service.createLocationShare(['adult-carla.stern'], mia)
  expect(await names()).toEqual(['Ben Berg', 'Carla Stern'])
  expect(await service.createLocationShare(['made up'], mia)).toMatchObject({
    message: 'Unknown member',
  })
})
