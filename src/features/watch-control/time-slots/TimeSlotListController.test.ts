import { beforeEach, expect, test, vi } from 'vitest'
import { signedInApp } from '@/platform/http/testing/signedInApp'
import type { LocalCloud } from '../../../../local-cloud/LocalCloud'
import { AlarmController } from '../alarms/AlarmController'
import { provideWatchControl } from '../feature'

vi.mock('@/ui/dialogs/ToastUtils', () => ({ ToastUtils: { showToastAlert: () => {} } }))

const path = '/api/device/alarm'
let cloud: LocalCloud
let alarms: AlarmController

beforeEach(async () => {
  ;({ cloud } = await signedInApp())
  provideWatchControl()
  alarms = new AlarmController('860000000000011')
  await alarms.initData()
})

const isOn = () => alarms.list[0]!.isactive

test.each([
  ['only the response got lost', 'forget', false],
  ['the request got lost', 'cut', true],
] as const)('a switch shows the server’s value: %s', async (_, fault, isActive) => {
  cloud.faults.add({ on: 'rest', path, method: 'PUT', times: 1, do: fault })
  await alarms.toggleActive(alarms.list[0]!, false)
  expect(isOn()).toBe(isActive)
  expect(cloud.family.settings.alarm[0]!.isactive).toBe(isActive)
})

test('offline the switch moves back, and a deleted row disappears once the server confirms it', async () => {
  cloud.faults.add({ on: 'rest', path, method: 'PUT', times: 1, do: 'forget' })
  const restore = cloud.faults.add({ on: 'rest', path, method: 'GET', do: 'cut' })
  await alarms.toggleActive(alarms.list[0]!, false)
  expect(isOn()).toBe(true)

  cloud.faults.add({ on: 'rest', path, method: 'DELETE', times: 1, do: 'forget' })
  await alarms.deleteTile(alarms.list[0]!)
  expect(alarms.list).toHaveLength(1)
  restore()
  const explain = vi.spyOn(alarms, 'showErrorDialog')
  // The server refuses, since the alarm is deleted already.
  await alarms.deleteTile(alarms.list[0]!)
  expect(alarms.list).toHaveLength(0)
  expect(explain).not.toHaveBeenCalled()
})

test.each([
  ['is gone, without an error, if the other parent has deleted it already', true, []],
  ['stays if the server refuses, with its reason', false, ['Not now']],
])('a deleted row %s', async (_, isGone, told) => {
  const explain = vi.spyOn(alarms, 'showErrorDialog').mockResolvedValue()
  const [alarm] = alarms.list
  const body = { code: '400', msg: 'Not now' }
  if (isGone) cloud.family.settings.alarm.splice(0, 1)
  else cloud.faults.add({ on: 'rest', path, method: 'DELETE', do: 'refuse', body })
  await alarms.deleteTile(alarm!)
  expect(alarms.list.some(({ id }) => id === alarm!.id)).toBe(!isGone)
  expect(explain.mock.calls.flat()).toEqual(told)
})
