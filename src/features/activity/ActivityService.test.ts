import { expect, test, vi } from 'vitest'
import { expectChangeOf } from '@/platform/http/testing/expectChangeOf'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import { ActivityService } from './ActivityService'

const imei = '860000000000011'
const service = new ActivityService()

test.each([
  [
    'detectHeartRate',
    () => service.detectHeartRate(imei),
    { detectheartrate: expect.stringMatching(/^\d{13}$/) },
  ],
  ['updateMaxHeartRate', () => service.updateMaxHeartRate(imei, 120), { maxheartrate: 120 }],
  [
    'updateHeartRateAlert',
    () => service.updateHeartRateAlert(imei, true),
    { heartratealert: true },
  ],
  ['setStepsGoal', () => service.setStepsGoal(imei, 9000), { stepsgoal: 9000 }],
])('%s sends only its own value', async (_name, call, sent) => {
  const { cloud } = await signedInApp()
  expect(await call()).toMatchObject({ success: true })
  expectChangeOf(imei, sent, cloud)
})

test('a new heart rate is added to the readings of the day', async () => {
  const { cloud } = await signedInApp()
  cloud.watches.answerAfter = 1
  const read = async () =>
    (await service.getHeartLineData(imei, '2000-01-01', '2999-01-01')).dataList
  const before = await read()
  await service.detectHeartRate(imei)
  await vi.waitFor(async () => expect(await read()).toHaveLength(before.length + 1))
  expect((await read()).at(-1)).toEqual({
    imei,
    bpm: expect.any(Number),
    maxbpm: 150,
    sendalert: false,
    createdat: expect.stringMatching(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d$/),
  })
})

test('reads the steps of each day, of today and in total', async () => {
  const { cloud } = await signedInApp()
  cloud.family.watch(imei)!.steps = 1234
  await service.setStepsGoal(imei, 9000)
  expect((await service.getStepsGoal(imei)).data).toMatchObject({ goal: 9000 })

  const { data } = await service.getStepsData(imei, '2020-02-28', '2020-03-01')
  expect(data).toMatchObject({
    todaySteps: 1234,
    stepsData: ['2020-02-28', '2020-02-29', '2020-03-01'].map((date) => ({ date, total: 0 })),
  })
  expect(data!.totalData!.totalSteps).toBeGreaterThan(50_000)
  expect(await service.getStepsData(imei, 'today', 'today')).toMatchObject({ success: false })
})
